/*
 * Declares the XML request that pairs a call number with an object number held as text, and its
 * wrapped answer.
 */
import { int, text } from '../message-fields';
import { xmlRequest, wrappedAnswer } from '../message-classes';

export class MobileEditObjectAssignmentRequest extends xmlRequest('MobileEditObjectAssignment', {
  CallNr: int,
  ObjectNr: text,
}) {}

export class MobileEditObjectAssignmentResponse extends wrappedAnswer({
  ErrorMessage: text,
  MobileEditObjectAssignmentResult: int,
}) {}
