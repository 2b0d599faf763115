export type StepStatus = 'done' | 'active' | 'open';

export function stepStatus(index: number, activeStep: number): StepStatus {
  if (index === activeStep) return 'active';
  return index < activeStep ? 'done' : 'open';
}

/** Nobody gets beyond the step being worked on. */
export function isReachable(index: number, activeStep: number): boolean {
  return index >= 0 && index <= activeStep;
}

/** With all steps done, the active one lies behind the last and has nothing to show. */
export function canGoForward(selectedStep: number, activeStep: number, steps: number): boolean {
  const next = selectedStep + 1;
  return next <= activeStep && !(activeStep >= steps && next === activeStep);
}
