/** The control kit ships its icon without types. */
declare module '@ionic/core/components/ion-icon.js' {
  export const defineCustomElement: () => void;
}
