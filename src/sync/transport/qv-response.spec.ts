import { readAnswer } from './qv-response';

const callState = 'MobileSetCallState';
const refusal = { MobileSetCallStateResult: '11005' };
const saved = { Result: 0, Info: 'saved' };
const login = { loginsucceeded: true, sid: '' };
const none = { success: false, result: -1, response: null, httpStatus: 200, info: '' };

describe('readAnswer', () => {
  it.each([
    [
      'a result inside a SOAP envelope',
      { 'soap:Envelope': { 'soap:Body': { MobileSetCallStateResponse: refusal } } },
      { ...none, result: 11005, response: refusal },
    ],
    ['a plain result', saved, { ...none, success: true, result: 0, response: saved, info: 'saved' }],
    ['a record without any result', login, { ...none, success: true, result: 0, response: login }],
    [
      'info that is no text',
      { Result: '3', Info: { a: 1 } },
      { ...none, result: 3, response: { Result: '3', Info: { a: 1 } }, info: '{"a":1}' },
    ],
    ['a wrapper that is no record', { MobileSetCallStateResponse: '' }, none],
    ['no body', null, none],
    ['a list', [saved], none],
  ])('reads %s', (_case, body, answer) => expect(readAnswer(callState, 200, body)).toEqual(answer));

  it.each([
    [{}, -1],
    [{ MobileSetCallStateResult: null }, 0],
    [{ MobileSetCallStateResult: 'abc' }, 0],
    [{ MobileSetCallStateResult: '' }, 0],
    [{ MobileSetCallStateResult: ' -12abc' }, -12],
  ])('takes the result of %j as %i', (wrapped, result) => {
    const answer = readAnswer(callState, 200, { MobileSetCallStateResponse: wrapped });
    expect(answer).toMatchObject({ result, success: result === 0 });
  });

  it('reads nothing from an answer of another status', () => {
    expect(readAnswer('', 201, saved)).toEqual({ ...none, httpStatus: 201 });
  });

  const described = { Fault: { detail: { 'ns0:MT_Error': { description: 'Unknown call' } } } };
  it.each([
    ['with a description', described, 'Unknown call'],
    [
      'beside a wrapper',
      { ...described, MobileSetCallStateResponse: { MobileSetCallStateResult: 0 } },
      'Unknown call',
    ],
    ['without a description', { Fault: { code: 5 } }, '{"code":5}'],
    [
      'inside an envelope',
      { 'soap:Envelope': { 'soap:Body': { 'soap:Fault': { faultstring: 'No such call' } } } },
      'No such call',
    ],
  ])('takes a fault %s as a failure', (_case, body, error) => {
    expect(readAnswer(callState, 200, body)).toEqual({ ...none, error, isFault: true });
  });
});
