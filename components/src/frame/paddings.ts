/** Inner spacings by their script names; each is a CSS length or a reference to a step of the theme. */
export interface Paddings {
  paddingTop?: string;
  paddingRight?: string;
  paddingBottom?: string;
  paddingLeft?: string;
}
