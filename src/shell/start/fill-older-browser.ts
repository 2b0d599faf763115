/** Phones that get no newer browser, such as those left at iOS 16, lack these: nobody could log in there. */
export function fillOlderBrowser(): void {
  URL.canParse ??= (text, base) => {
    try {
      return Boolean(new URL(text, base));
    } catch {
      return false;
    }
  };
  Element.prototype.checkVisibility ??= function (this: Element) {
    return this.getClientRects().length > 0;
  };
}
