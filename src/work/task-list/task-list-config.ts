/** What a workflow may say of the list of a tour; a missing option asks for nothing. */
export interface TaskListConfig {
  readonly hideCompletedCalls?: boolean;
  /** Above 0: how many calls to list from the first open one on. */
  readonly showNextCalls?: number;
  /** Lists the tours of the days to come too. */
  readonly showFutureTourCalls?: boolean;
  readonly hideCallRelations?: boolean;
  /** The calls that a container carries are prepared in their own time, not before the next call. */
  readonly ignoreRequiredContainerTasks?: boolean;
  /** "FreeSelection", "DefinedTaskSelection" or "NetIdSelection"; with any other the calls open one by one. */
  readonly callSelectionType?: string;
  /** The `ID` of the task type whose calls a "DefinedTaskSelection" opens. */
  readonly taskTypeForSelection?: string;
  /** "Disabled" keeps breaks and interruptions closed. */
  readonly absenceFeedback?: string;
}
