/** The server refused a change of a call's state; the call's screen tells the user. */
export class TaskRequestError {
  static readonly type = '[Request] TaskRequest Error';

  constructor(
    readonly reqName: string,
    readonly taskNr: number,
    readonly errCode: number,
    /** The queue sends a refused request once more; without a guid it was sent beside the queue. */
    readonly requestGuid?: string,
  ) {}
}

/** The server refused a time stamp; the tour's screen tells the user. */
export class TourRequestError {
  static readonly type = '[Request] TourRequest Error';

  constructor(
    readonly reqName: string,
    readonly errCode: number,
  ) {}
}
