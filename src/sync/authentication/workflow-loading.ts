export enum WorkflowLoadResult {
  NoResponse = 0,
  NoWorkflow = 1,
  ParsingError = 2,
  WorkflowLoaded = 3,
  /** The workflow came, but not the first data that it needs. */
  InitialDataTimeout = 4,
}

/** Downloads the workflow of a resource and starts it. The engine provides it. */
export abstract class WorkflowLoading {
  /** Never fails. */
  abstract load(resourceId: string): Promise<WorkflowLoadResult>;
}
