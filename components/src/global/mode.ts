import { setMode } from '@stencil/core';

/** The look of the phone's platform, as the control kit has written it on the page. */
export default () =>
  setMode((element) => element.getAttribute('mode') ?? document.documentElement.getAttribute('mode') ?? 'md');
