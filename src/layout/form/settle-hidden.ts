export interface HidingRule<Part, Form> {
  readonly part: Part;
  readonly isHidden: (form: Form) => boolean;
}

/** Fields that hide each other in a ring never come to rest: after so many rounds nothing more is hidden. */
const enoughRounds = 10;

/**
 * Which parts of a screen are hidden when conditions don't see the fields that are. The screen is gone through from top
 * to bottom until nothing changes any more. A change counts at once: of two fields that hide each other one stays.
 * @param before what was hidden until now, so that the field stays which is there
 * @param formWithout the form as it is seen while these parts are hidden
 */
export function settleHidden<Part, Form>(
  rules: readonly HidingRule<Part, Form>[],
  before: ReadonlySet<Part>,
  formWithout: (hidden: ReadonlySet<Part>) => Form,
): ReadonlySet<Part> {
  const hidden = new Set(before);
  let form = formWithout(hidden);
  let isSettled = false;
  for (let round = 1; !isSettled; round++) {
    isSettled = true;
    for (const { part, isHidden } of rules) {
      const hides = isHidden(form);
      if (hides === hidden.has(part) || (hides && round > enoughRounds)) continue;
      if (hides) hidden.add(part);
      else hidden.delete(part);
      form = formWithout(hidden);
      isSettled = false;
    }
  }
  return hidden;
}
