/** Over whatever page is showing, but under the dialogs: those lie in the application's own frame. */
export function putOverPages<Shown extends HTMLElement>(element: Shown): Shown {
  return (document.querySelector('ion-app') ?? document.body).appendChild(element);
}
