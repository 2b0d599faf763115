import { ANSWER_HANDLERS } from '../../sync/answers/answer-handler';
import { ModelServer } from '../../sync/queue/trials/model-server.fixture';
import { Phone } from '../../sync/queue/trials/phone.fixture';
import { pass, seconds, useRealTime, useVirtualTime } from '../../sync/queue/trials/virtual-time.fixture';
import { ReportDataAnswers } from './report-data-answers';

it('forgets report data that have arrived', async () => {
  useVirtualTime();
  const phone = new Phone(new ModelServer());
  phone.providers.push({
    provide: ANSWER_HANDLERS,
    useValue: { MobileSendReportData: async () => ReportDataAnswers },
  });
  void phone.start();
  await pass(seconds(3));
  const rows = [{ NR: -1 }, { NR: -2 }];
  await phone.send('MobileSendReportData', phone.data.upsert('ReportData', rows));
  phone.data.upsert('ReportData', [{ NR: -3 }]);
  await pass(seconds(1));
  expect(phone.data.getAllEntityItems('ReportData')).toEqual([{ NR: -3 }]);
  phone.kill();
  useRealTime();
});
