#pragma once
// Operations of a floor above that a lower one calls. The lower floor declares them in its FromAbove.h, by the names
// they have:
//
//   namespace KorvGame::Above::TechMgr { inline Operation<void()> Clear; }        Above::TechMgr::Clear();
//
// The class fills them in, in its own .cpp:
//
//   KORV_FILLS(TechMgr, Clear)
//
// Until then a call does nothing, or what the declaration says.

#include <functional>

namespace KorvGame::Above {

template <class Signature>
class Operation;

template <class R, class... A>
class Operation<R(A...)> {
 public:
  using Function = std::function<R(A...)>;
  Operation() = default;
  explicit Operation(Function without) : run_(std::move(without)) {}

  R operator()(A... arguments) const { return run_ ? run_(std::move(arguments)...) : R(); }
  // Also for tests, which put back what there was: it is given.
  Function Fill(Function run) { return std::exchange(run_, std::move(run)); }

 private:
  Function run_;
};

}  // namespace KorvGame::Above

// The operation may belong to the class or to its one instance.
#define KORV_FILLS(Class, Name)                                                           \
  [[maybe_unused]] static const bool kFills##Class##Name =                                \
      (::KorvGame::Above::Class::Name.Fill([]<class... A>(A&&... a) -> decltype(auto) {   \
        using Whose = std::enable_if_t<sizeof...(A) < 99, Class>; /* looked into later */ \
        if constexpr (requires { Whose::Name(std::forward<A>(a)...); })                   \
          return Whose::Name(std::forward<A>(a)...);                                      \
        else                                                                              \
          return Whose::Instance()->Name(std::forward<A>(a)...);                          \
      }),                                                                                 \
       true);
