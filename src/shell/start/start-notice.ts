type Notice = 'cannotStart' | 'openElsewhere';

/** The catalogues come with the application, and here none stands yet. */
const texts: Readonly<Record<Notice, { readonly en: string; readonly de: string }>> = {
  cannotStart: {
    en: 'The application cannot start. It needs to keep data on this device: leave the private window, or allow cookies and website data for this page, and open it again.',
    de: 'Die App kann nicht starten. Sie muss Daten auf diesem Gerät ablegen: Verlassen Sie das private Fenster oder erlauben Sie Cookies und Websitedaten für diese Seite, und öffnen Sie sie noch einmal.',
  },
  openElsewhere: {
    en: 'The application is already open in another window. Go on there, or close that window to go on here.',
    de: 'Die App ist schon in einem anderen Fenster geöffnet. Arbeiten Sie dort weiter, oder schließen Sie jenes Fenster, um hier weiterzuarbeiten.',
  },
};

/** Says below the emblem why there is no page. The result takes it away again. */
export function showStartNotice(notice: Notice): () => void {
  const language = navigator.language.startsWith('de') ? 'de' : 'en';
  const paragraph = document.createElement('p');
  paragraph.id = 'start-notice';
  paragraph.role = 'alert';
  paragraph.lang = language;
  paragraph.textContent = texts[notice][language];
  document.body.append(paragraph);
  return () => paragraph.remove();
}
