/** Why the engine refused an action. */
export enum OxelEngineErrorText {
  CancelProcess_ProcessNotDefined = 'Unable to cancel process because process is not defined',
  CancelProcess_NoCancelEvent = 'Unable to cancel process because no cancel event is defined',
  FinishActivity_CurrentActivityNotAvailable = 'Unable to finish activity because current activity is not available',
  FinishActivity_ActivityNotActiveInProcess = 'Unable to finish activity because it is not active in process',
  HandleGateway_ParentProcessNotAvailable = 'Unable to handle gateway because parent process is not available',
  HandleGateway_NoValidCondition = 'Unable to handle gateway because no valid condition was found',
  StartActivity_InstanceNotAvailable = 'Unable to start activity because its instance is not available',
  StartActivity_ParentProcessIsNotAvailable = 'Unable to start activity because parent process is not available',
  StartActivity_EmptyPage = 'Unable to start activity because it would be an empty page',
  StartProcess_FlowElementsMissing = 'Not able to start process because flow elements are missing',
  StartProcess_StartEventMissing = 'Unable to start process because start event is missing',
  StartRootProcess_ProcessNotDefined = 'Unable to start root process because it is not defined',
  StartRootProcess_ProcessAlreadyActive = 'Unable to start root process because it already active',
  StartRootProcess_NoWaitingStep = 'Unable to start root process again because it has no step to wait at',
  Run_Endless = 'Unable to go on because the workflow runs in a circle without a step to wait at',
  Path_NoEnd = 'no path to an end event',
  Path_NoElement = 'a flow leads to an element that does not exist',
}

/** They never go away by trying again: only a mended workflow helps. */
const workflowMistakes: readonly string[] = [
  OxelEngineErrorText.HandleGateway_NoValidCondition,
  OxelEngineErrorText.StartActivity_EmptyPage,
  OxelEngineErrorText.StartProcess_FlowElementsMissing,
  OxelEngineErrorText.StartProcess_StartEventMissing,
  OxelEngineErrorText.Run_Endless,
  OxelEngineErrorText.Path_NoEnd,
  OxelEngineErrorText.Path_NoElement,
];

export function isWorkflowMistake(error: Error | undefined): boolean {
  return workflowMistakes.some((text) => error?.message.startsWith(text));
}

export class OxelEngineError extends Error {
  override readonly name = 'OxelEngineError';
  /** A field of its own: the log writes those of the error that refused an action. */
  override readonly message: string;

  /** @param reason what else an author of workflows needs to know */
  constructor(text: OxelEngineErrorText, elementId?: string, reason?: string) {
    const message = [text, elementId && `elementId: ${elementId}`, reason].filter(Boolean).join(' | ');
    super(message);
    this.message = message;
  }
}
