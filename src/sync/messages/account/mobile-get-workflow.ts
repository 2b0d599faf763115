import { int, optional, text } from '../message-fields';
import { xmlRequest, plainAnswer } from '../message-classes';

export class MobileGetWorkflowRequest extends xmlRequest('MobileGetWorkflow', {
  AppVersion: text,
  UserId: text,
  ProcessNo: optional(int),
  ProcessVersion: optional(int),
}) {}

/** `Process` is Base64 of the workflow's UTF-8 JSON; number and version 0 mean that there is none. */
export class MobileGetWorkflowResponse extends plainAnswer({
  ProcessNo: int,
  ProcessVersion: int,
  Process: text,
  Info: text,
  Result: int,
}) {}
