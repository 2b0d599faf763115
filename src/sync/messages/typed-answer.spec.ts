import { CallRequest } from './calls/call';
import { MobileGetCustomerCallHistoryRequest } from './calls/mobile-get-customer-call-history';
import { MobileSetCallStateRequest } from './calls/mobile-set-call-state';
import { GetAttachmentRequest } from './documents/get-attachment';
import { typedAnswer } from './typed-answer';

describe('typedAnswer', () => {
  it('reads a list from a wrapped single item, and an absent one as empty', () => {
    const request = new MobileGetCustomerCallHistoryRequest();
    const payload = { Calls: { CustomerCallHistoryItem: { CallId: '12', HasAttachment: 'true' } } };
    expect(typedAnswer(request, payload)?.Calls).toEqual([{ CallId: 12, HasAttachment: true }]);
    expect(typedAnswer(request, {})?.Calls).toEqual([]);
  });

  it('reads the lists inside the records of a list', () => {
    const files = [{ Name: 'a.jpg' }, { Name: 'b.jpg' }];
    const payload = {
      GetAttachmentResult: { AttachmentCall: { QVID: '5', Attachments: { Attachment: files } } },
    };
    expect(typedAnswer(new GetAttachmentRequest(), payload)?.GetAttachmentResult).toEqual([
      { QVID: 5, Attachments: files },
    ]);
  });

  it('gives several appointments', () => {
    const payload = { Appointments: { Appointment: [{ Cost: '1,5' }, { Detour: '3' }, {}] } };
    expect(typedAnswer(new CallRequest(), payload)?.Appointments).toEqual([{ Cost: 1.5 }, { Detour: 3 }, {}]);
  });

  it('leaves out what does not convert, and gives nothing for no payload', () => {
    const request = new MobileSetCallStateRequest();
    expect(typedAnswer(request, { MobileSetCallStateResult: 'abc' })).toEqual({});
    expect(typedAnswer(request, null)).toBeUndefined();
  });
});
