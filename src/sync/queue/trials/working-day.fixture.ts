import type { LocalChanges } from '../../../core/entities/entity-changes';
import { SyncContext } from '../../../core/entities/sync-context';
import { isSynchronisation, type RequestQueueItem } from '../request-queue-item';
import { recordsUnderWay } from '../records-under-way';
import type { SyncRequestBody } from '../sync-request.service';
import { numberBookings } from './booking-numbers.fixture';
import { type Fate, ModelServer, type Received } from './model-server.fixture';
import { Phone } from './phone.fixture';
import { tidy, tidyRecord } from './odd-server.fixture';
import { Random } from './random.fixture';
import { minutes, pass, seconds, sleep } from './virtual-time.fixture';

const eventsADay = 25;

const errorsOverValues: readonly Fate[] = [{ status: 400 }, { status: 500 }, 'fault'];

/** Marks the kind of value that some servers never take. */
const oddSign = '%';

/** All time stamps belong to one tour. */
const tour = { TourData: { 1: {} } };

/** What is odd about a day, beside its weather. */
export interface Oddities {
  /** The server tidies values up, is out of order at times, and closes calls. */
  readonly isServerOdd?: boolean;
  readonly isPhoneSlow?: boolean;
  /** The server fails over some requests, whatever else it takes. */
  readonly isStumbling?: boolean;
  /** The server takes the changed values of all calls but one. */
  readonly isRecordOdd?: boolean;
  /** The server never takes one kind of value, and there is a new one with each call. */
  readonly isValueOdd?: boolean;
}

type Weather = 'good' | 'cellar' | 'shaky';

/** What the technician last entered for a call; nothing where the server or a kill may have undone it. */
interface Entry {
  Status?: number;
  Comment?: string;
  PaymentTotalAmount?: number;
  /** No request ever tells it. */
  Info?: string;
}

/** The latest comment of a call, which a synchronisation carries. */
interface Note {
  readonly number: number;
  hasArrived: boolean;
}

/** The server refuses this state of a call, and this booking on it. */
const stateTooHigh = 11005;
const noBooking = 77;

interface Message {
  readonly number: number;
  readonly call: number;
  /** As messages name it. */
  readonly callElement?: string;
  readonly Status?: number;
  readonly booking?: string;
  readonly isFile?: boolean;
  readonly isSentOnce?: boolean;
}

/** Minutes of errors after which other work may pass a request. */
const longPatience = minutes(3);

/**
 * A technician works on his calls while network, server, phone and application fail as they like. What he enters
 * has to show on his screen all day, and to have arrived in the evening, in order and once.
 */
export class WorkingDay {
  /** What must not happen and did. */
  readonly complaints: string[] = [];
  readonly server = new ModelServer();
  readonly phone = new Phone(this.server);
  private readonly random: Random;
  private readonly calls: readonly number[];
  private readonly entries: Map<number, Entry>;
  private readonly enteredAt = new Map<number, number>();
  private weather: Weather = 'good';
  private lastNumber = 0;
  /** What the latest event reported. */
  private entered: Message | null = null;
  /** Numbers of requests: on the disk, accepted by the server in this order, refused for good. */
  private readonly stored = new Set<number>();
  private readonly accepted = new Set<number>();
  private readonly givenUp = new Set<number>();
  /** Answered in this run of the application, or before another request went out: these never come again. */
  private readonly answered = new Set<number>();
  private readonly finished = new Set<number>();
  private readonly bookings = new Map<string, number>();
  /** Bookings that were on the phone only, by the time at which they were made. */
  private readonly drafted = new Map<string, number>();
  private readonly notes = new Map<number, Note>();
  /** The request that told the latest state of each call. */
  private readonly latestStates = new Map<number, number>();
  /** What the office wrote for a call after the technician's last words had arrived. */
  private readonly officeNotes = new Map<number, { readonly Comment: string; readonly after: number }>();
  /** Calls that an odd server lets nobody change any more. */
  private readonly closed = new Set<number>();
  private isUnwellUntil = 0;
  /** The server takes everything but files, which other work then passes. */
  private cutsFilesOff = false;
  /** The server stumbles over these requests of one call, whatever else it takes. */
  private stumblingBlock: { readonly ws: string; readonly call: number; readonly status: number } | null =
    null;
  /** The server answers each synchronisation with this that brings values of the call. */
  private oddRecord: { readonly call: number; readonly fate: Fate } | null = null;
  /** And each that brings a value of this kind. */
  private oddKind: Fate | null = null;
  /** Since when, and until when, it has done so to these values, and how often. */
  private readonly oddValues = new Map<
    number,
    { readonly since: number; readonly latest: number; readonly times: number }
  >();
  /** Since when, and until when, it has answered all other synchronisations with an error as well. */
  private outage = { since: 0, latest: 0 };
  /** What the server has answered with an error, for the first time and for the latest. */
  private readonly errors = new Map<number, { readonly message: Message; since: number; latest: number }>();
  /** The number of the latest request that the server has accepted: of files, of other work, and of each call's work. */
  private readonly latestAccepted = new Map<string, number>();

  constructor(
    seed: number,
    private readonly oddities: Oddities = {},
  ) {
    const slowness = new Random(seed);
    if (oddities.isPhoneSlow) this.phone.answerTimeOfWorker = () => slowness.below(80);
    this.random = new Random(seed);
    this.calls = Array.from({ length: oddities.isValueOdd ? 20 : 5 }, (_, at) => at + 1);
    this.entries = new Map(this.calls.map((call) => [call, {}]));
    if (oddities.isValueOdd) this.oddKind = this.random.pick(errorsOverValues);
    this.phone.providers.push(numberBookings);
    this.server.decideFate = (request) => this.decideFate(request);
    this.server.accept = (request) => this.accept(JSON.parse(request.body));
    this.server.takeOver = (name, id, fields) =>
      name === 'Task' ? this.takeOver(Number(id), fields) : fields;
  }

  async live(): Promise<void> {
    for (const call of this.calls)
      this.server.put('Task', call, { Status: 2, Comment: '', PaymentTotalAmount: 0 });
    for (let events = 0; events < eventsADay; events++) {
      await this.keepRunning();
      await this.letSomethingHappen();
      this.checkScreen();
      await pass(this.random.happens(0.3) ? 0 : this.random.below(minutes(3)));
    }
    await this.endDay();
  }

  private async endDay(): Promise<void> {
    this.weather = 'good';
    this.isUnwellUntil = 0;
    this.cutsFilesOff = false;
    this.stumblingBlock = null;
    this.oddRecord = null;
    this.closed.clear();
    this.phone.context.next(SyncContext.Default);
    this.phone.killAfterSteps(Infinity);
    await this.keepRunning();
    this.reportDrafts();
    await pass(minutes(5));
    if (this.oddKind) await this.mendServer();
    // A periodic synchronisation may just be under way.
    if (this.phone.status.latestRequestStatus === 'proceed') await pass(seconds(5));
    this.checkScreen();
    this.checkServer();
  }

  /** What the server has not taken until then has held up nothing else, and comes now. */
  private async mendServer(): Promise<void> {
    const others = this.phone.queue.toArray().filter((item) => !isSynchronisation(item));
    this.expectSame('requests behind odd values', [], others);
    this.oddKind = null;
    await pass(minutes(2));
  }

  private async keepRunning(): Promise<void> {
    if (!this.phone.isRunning) this.forgetUncertain();
    while (!this.phone.isRunning) {
      this.noteAnswers();
      this.forgetAnswers();
      void this.phone.start();
      await pass(seconds(3));
    }
  }

  /** A slow phone may have stored what was entered in its last moments, or not. */
  private forgetUncertain(): void {
    const isUncertain = (time: number) => this.oddities.isPhoneSlow && time > this.phone.diedAt - seconds(5);
    for (const [call, time] of this.enteredAt) if (isUncertain(time)) this.forgetEntries(call);
    for (const [booking, time] of this.drafted) if (isUncertain(time)) this.drafted.delete(booking);
  }

  private forgetEntries(call: number): void {
    this.entries.set(call, {});
    this.notes.delete(call);
  }

  /** What the application had not yet stored when it died is sent again, also over what the office wrote since. */
  private forgetAnswers(): void {
    for (const [call, { after }] of this.officeNotes) {
      if (this.answered.has(after) && !this.finished.has(after)) this.officeNotes.delete(call);
    }
    this.answered.clear();
  }

  private async letSomethingHappen(): Promise<void> {
    const call = this.random.pick(this.calls);
    // The screen may know more: what another context brings isn't stored.
    const statusBefore = this.phone.disk.read('Task').find(({ Nr }) => Nr === call)?.['Status'];
    const bookingsBefore = this.bookingsOnDisk();
    this.entered = null;
    const now = Date.now();
    this.enteredAt.set(call, now);
    const happening = this.random.pick([
      () => this.reportState(call),
      () => this.reportState(call),
      () => this.reportState(call),
      () => this.changeComment(call),
      () => this.changeComment(call),
      () => this.bookService(call),
      () => this.draftBooking(call),
      () => this.reportDrafts(),
      () => this.draftInfo(call),
      () => this.send('MobileSendTimeStamp', { call: 0 }, tour),
      () => this.stumble(call),
      () => this.send('AddAttachment', { call, isFile: true }),
      () => this.send('MobileMaterialBooking', { call, isSentOnce: true }),
      () => this.send('MobileMaterialBooking', { call, isSentOnce: true }),
      () => this.send('AddAttachment', { call, isFile: true }),
      () => (this.cutsFilesOff = !this.cutsFilesOff),
      () => this.server.put('Task', call, { Name: `Name ${this.random.below(1000)}` }),
      () => this.writeAtOffice(call),
      () => this.beOdd(call),
      () => this.refuseValues(call),
      () => this.phone.context.next(this.random.pick(Object.values(SyncContext))),
      () => (this.weather = this.random.pick(['good', 'good', 'cellar', 'shaky'])),
      () => (this.weather = this.random.pick(['good', 'good', 'cellar', 'shaky'])),
      () => sleep(this.random.below(minutes(20))),
      () => void this.phone.queue.forceSync(),
      () => this.phone.killAfterSteps(this.random.below(80)),
    ]);
    if (this.oddKind) this.changeComment(call);
    happening();
    await pass(0);
    if (this.phone.isRunning || this.oddities.isPhoneSlow) return;
    for (const [each, time] of this.enteredAt) if (time === now) this.forgetEntries(each);
    this.drafted.delete(nameOfBooking(this.lastNumber));
    if (this.entered) this.checkWhole(this.entered, statusBefore, bookingsBefore);
  }

  /** What is entered in the moment in which the application dies is on the disk with its request, or not at all. */
  private checkWhole(
    { number, call, Status, booking }: Message,
    statusBefore: unknown,
    bookingsBefore: readonly unknown[],
  ): void {
    const { disk } = this.phone;
    const waiting = disk.read('requests').map(({ item }) => item as RequestQueueItem);
    const told = waiting.filter((item) => !isSynchronisation(item)).map(({ body }) => numberOf(body));
    const isKept = told.includes(number) || this.accepted.has(number);
    if (isKept) this.stored.add(number);
    if (Status && Status !== statusBefore) {
      const isShown = disk.read('Task').some((task) => task['Nr'] === call && task['Status'] === Status);
      this.expectSame(`state ${Status} of call ${call} on the disk`, isKept, isShown);
    }
    // One that the server has refused stays, to be reported again.
    if (booking && !bookingsBefore.includes(booking))
      this.expectSame(`${booking} on the disk`, isKept, this.bookingsOnDisk().includes(booking));
  }

  private bookingsOnDisk(): readonly unknown[] {
    return this.phone.disk.read('SCService2Call').map(({ Userfield1 }) => Userfield1);
  }

  private reportState(call: number): void {
    const Status = this.random.pick([4, 5, 6]);
    this.entries.get(call)!.Status = Status;
    this.send('MobileSetCallState', { call, Status }, this.phone.data.update('Task', call, { Status }));
    this.latestStates.set(call, this.lastNumber);
  }

  private changeComment(call: number): void {
    const number = ++this.lastNumber;
    const sign = this.oddKind && this.random.happens(0.7) ? oddSign : ' ';
    const changes = { Comment: `Comment ${number}${sign}`, PaymentTotalAmount: number + 0.345 };
    Object.assign(this.entries.get(call)!, changes);
    this.notes.set(call, { number, hasArrived: false });
    this.officeNotes.delete(call);
    const immediateWrite = this.random.happens(0.5);
    this.phone.data.updateAndWrite('Task', call, changes, { immediateWrite });
  }

  /** Whoever writes last has the last word; where the phone does not know yet that its own arrived, both may. */
  private writeAtOffice(call: number): void {
    this.noteAnswers();
    const note = this.notes.get(call);
    const Comment = `Office ${this.random.below(1000)}`;
    this.server.put('Task', call, { Comment });
    this.officeNotes.delete(call);
    if (!note?.hasArrived) return;
    delete this.entries.get(call)!.Comment;
    const isAnswered = this.answered.has(note.number) || this.finished.has(note.number);
    if (isAnswered) this.officeNotes.set(call, { Comment, after: note.number });
  }

  private beOdd(call: number): void {
    if (!this.oddities.isServerOdd) return;
    if (this.random.happens(0.5))
      this.isUnwellUntil = Date.now() + this.random.below(this.random.pick([seconds(20), minutes(20)]));
    else if (!this.closed.delete(call)) this.closed.add(call);
  }

  private draftInfo(call: number): void {
    const Info = `Info ${++this.lastNumber}`;
    this.phone.data.draft('Task', [call], { Info });
    this.entries.get(call)!.Info = Info;
  }

  private draftBooking(call: number): void {
    const Userfield1 = nameOfBooking(++this.lastNumber);
    const NR = this.phone.data.nextTemporaryId('SCService2Call');
    this.phone.data.draftNew('SCService2Call', [{ NR, TaskNr: call, Userfield1 }], [['Task', call]]);
    this.drafted.set(Userfield1, Date.now());
  }

  /** What a request carries already is not reported again. */
  private reportDrafts(): void {
    const underWay = recordsUnderWay(this.phone.queue.requests, 'MobileRegisterService', 'SCService2Call');
    for (const { NR, TaskNr = 0, Userfield1 } of this.phone.data.getAllEntityItems('SCService2Call')) {
      if (NR >= 0 || underWay.has(String(NR))) continue;
      this.send(
        'MobileRegisterService',
        { call: TaskNr, booking: Userfield1 },
        { SCService2Call: { [NR]: {} } },
      );
    }
  }

  private stumble(call: number): void {
    if (!this.oddities.isStumbling) return;
    const ws = this.random.pick([
      'MobileSetCallState',
      'MobileRegisterService',
      'MobileSendTimeStamp',
      'AddAttachment',
    ]);
    const block = { ws, call, status: this.random.pick([404, 415, 422, 500]) };
    this.stumblingBlock = this.random.happens(0.7) ? block : null;
  }

  private refuseValues(call: number): void {
    if (!this.oddities.isRecordOdd) return;
    const fate = this.random.pick(errorsOverValues);
    this.oddRecord = this.random.happens(0.7) ? { call, fate } : null;
    const another = this.random.pick(this.calls);
    this.enteredAt.set(another, Date.now());
    this.changeComment(call);
    this.changeComment(another);
  }

  private bookService(call: number): void {
    const booking = nameOfBooking(++this.lastNumber);
    const NR = this.phone.data.nextTemporaryId('SCService2Call');
    const changes = this.phone.data.upsert('SCService2Call', [{ NR, TaskNr: call, Userfield1: booking }]);
    this.send('MobileRegisterService', { call, booking }, changes);
  }

  private send(ws: string, content: Omit<Message, 'number'>, changes: LocalChanges = {}): void {
    const number = ++this.lastNumber;
    this.entered = { number, ...content, callElement: `<CallNr>${content.call}</CallNr>` };
    const body = JSON.stringify(this.entered);
    void this.phone.send(ws, changes, { body }).then(() => this.stored.add(number));
  }

  private decideFate(request: Received): Fate {
    const isCutOff = this.cutsFilesOff && request.ws === 'AddAttachment';
    const fate = isCutOff ? 'offline' : this.fateInThisWeather();
    if (fate === 'lost' || fate === 'offline') return fate;
    if (isSynchronisation(request)) return this.fateOfValues(request, fate);
    this.receive(request);
    const message = JSON.parse(request.body) as Message;
    const { ws, call, status = 0 } = this.stumblingBlock ?? {};
    const isStumbling = request.ws === ws && message.call === call;
    const isTaken = fate === 0 || fate === 'answerLost' || fate === 'neverEnds' || hasDelay(fate);
    if (isStumbling || !isTaken) this.noteError(message);
    return isStumbling ? { status } : fate;
  }

  private fateOfValues({ body }: Received, weather: Fate): Fate {
    const { Entities } = JSON.parse(body) as SyncRequestBody;
    const changes = Entities['Task']?.Changes ?? {};
    const changed = Object.keys(changes).map(Number);
    const isKindOdd = Object.values(changes).some(({ Comment }) => String(Comment).endsWith(oddSign));
    const odd =
      (isKindOdd && this.oddKind) ||
      (this.oddRecord && changed.includes(this.oddRecord.call) ? this.oddRecord.fate : null);
    if (isError(odd ?? weather)) this.noteOddValues(changed);
    if (odd) return odd;
    const now = Date.now();
    if (isError(weather)) this.outage = { since: this.outage.since || now, latest: now };
    else if (weather !== 'answerLost' && weather !== 'neverEnds') this.outage = { since: 0, latest: 0 };
    return weather;
  }

  /** An application that was killed may not have noted it, and begin with the next odd value where it was. */
  private forgetErrors(call: number): void {
    if (!this.oddKind) this.oddValues.delete(call);
  }

  /** A value shares the time of those beside which it fails. */
  private noteOddValues(changed: readonly number[]): void {
    this.noteAnswers();
    const latest = Date.now();
    const starts = [...this.oddValues.values()].map((errors) => errors.since);
    const since = Math.min(latest, ...starts);
    for (const call of changed) {
      const known = this.oddValues.get(call);
      this.oddValues.set(call, { since: known?.since ?? since, latest, times: (known?.times ?? 0) + 1 });
    }
  }

  private noteError(message: Message): void {
    const now = Date.now();
    const { since = now } = this.errors.get(message.number) ?? {};
    this.errors.set(message.number, { message, since, latest: now });
  }

  private fateInThisWeather(): Fate {
    if (Date.now() < this.isUnwellUntil) return this.random.pick([{ status: 500 }, { status: 503 }, 'fault']);
    if (this.weather === 'good') return 0;
    if (this.weather === 'cellar') return this.random.pick(['lost', 'offline']);
    return this.random.pick([
      0,
      0,
      { after: this.random.below(seconds(40)) },
      'lost',
      'answerLost',
      'neverEnds',
      { status: 502 },
      99,
    ]);
  }

  private receive({ body }: Received): void {
    this.noteAnswers();
    this.expectNew(numberOf(body));
    for (const other of this.answered) this.finished.add(other);
  }

  private expectNew(number: number): void {
    if (!this.answered.has(number) && !this.finished.has(number)) return;
    this.complaints.push(`${number} came again although its answer had arrived`);
  }

  private takeOver(call: number, fields: Record<string, unknown>): Record<string, unknown> | null {
    this.noteAnswers();
    const number = numberIn(fields['Comment']);
    this.expectNew(number);
    const note = this.notes.get(call);
    if (note?.number === number) note.hasArrived = true;
    if (!this.closed.has(call)) return this.oddities.isServerOdd ? tidyRecord(fields) : fields;
    if (note?.number === number) {
      delete this.entries.get(call)!.Comment;
      delete this.entries.get(call)!.PaymentTotalAmount;
    }
    return null;
  }

  private noteAnswers(): void {
    for (const { request, response } of this.phone.answers.splice(0)) {
      if (isSynchronisation(request)) continue;
      const { number, isSentOnce } = JSON.parse(request.body) as Message;
      if (response.success) this.answered.add(number);
      // The technician is told of it at once.
      else if (isSentOnce) this.givenUp.add(number);
    }
    for (const body of this.phone.answeredSyncs.splice(0)) {
      const { Entities } = JSON.parse(body) as SyncRequestBody;
      for (const [call, { Comment }] of Object.entries(Entities['Task']?.Changes ?? {})) {
        this.answered.add(numberIn(Comment));
        // Until then the phone can't know that the server takes them now.
        this.forgetErrors(Number(call));
      }
    }
    for (const { request } of this.phone.givenUp.splice(0)) {
      if (isSynchronisation(request)) {
        for (const [call, fields] of Object.entries(request.localChanges['Task'])) {
          this.giveUpNote(Number(call), numberIn(fields?.['Comment']));
          this.forgetErrors(Number(call));
        }
        continue;
      }
      const { number, call, Status, booking = '' } = JSON.parse(request.body) as Message;
      this.givenUp.add(number);
      this.bookings.delete(booking);
      this.drafted.delete(booking);
      if (Status && number === this.latestStates.get(call)) delete this.entries.get(call)!.Status;
    }
  }

  /** Unless the technician has written another one since. */
  private giveUpNote(call: number, number: number): void {
    if (this.notes.get(call)?.number !== number) return;
    this.notes.delete(call);
    delete this.entries.get(call)!.Comment;
    delete this.entries.get(call)!.PaymentTotalAmount;
  }

  private accept(message: Message): Record<string, unknown> | number | void {
    const { number, call, Status, booking, isSentOnce } = message;
    for (const [noted, note] of this.notes) {
      const isHeldUp = this.isSetAside(noted) || lasts(this.outage);
      if (note.number < number && !note.hasArrived && !isHeldUp)
        this.complaints.push(`${number} overtook the note on ${noted}`);
    }
    if (this.closed.has(call) && (Status || booking)) {
      this.noteError(message);
      return Status ? stateTooHigh : noBooking;
    }
    if (!this.accepted.has(number)) this.checkTurn(message);
    else if (isSentOnce) this.complaints.push(`material ${number} came twice`);
    this.accepted.add(number);
    if (Status) this.server.put('Task', call, { Status });
    if (!booking) return;
    const BookingNr = this.bookings.get(booking) ?? 1000 + this.bookings.size;
    this.bookings.set(booking, BookingNr);
    this.server.put('SCService2Call', BookingNr, { TaskNr: call, Userfield1: booking });
    return { BookingNr };
  }

  /** It failed with all else at first, and then twice by itself. */
  private isSetAside(call: number): boolean {
    const errors = this.oddValues.get(call);
    return errors !== undefined && errors.times > 2 && lasts(errors);
  }

  /** All comes in the order in which it was entered, but for what the server has stumbled over and what builds on that. */
  private checkTurn({ number, call, isFile }: Message): void {
    const kind = isFile ? 'file' : 'work';
    const isHeldUp = [...this.errors.values()].some(
      ({ message, since, latest }) =>
        latest - since >= longPatience && message.number <= number && message.call === call,
    );
    for (const place of [kind, `${kind} on call ${call}`]) {
      const latest = this.latestAccepted.get(place) ?? 0;
      const isPassed = isHeldUp && place === kind;
      if (number < latest && !isPassed) this.complaints.push(`${number} came after ${latest}`);
      this.latestAccepted.set(place, Math.max(number, latest));
    }
  }

  /** Nothing that was entered disappears from the screen, however old the server's records are. */
  private checkScreen(): void {
    this.noteAnswers();
    if (!this.phone.isRunning) return;
    for (const [call, entry] of this.entries) {
      this.expectPart(`screen of call ${call}`, entry, this.phone.call(call));
    }
  }

  private checkServer(): void {
    const lost = [...this.stored].filter((number) => !this.accepted.has(number) && !this.givenUp.has(number));
    this.expectSame('lost requests', [], lost);
    this.expectSame('requests in the queue', [], this.phone.queue.requests);
    this.expectSame('state of the queue', 'idle', this.phone.status.latestRequestStatus);
    this.expectSame('pending changes', false, this.phone.status.localChanges);
    const unreported = [...this.drafted.keys()].filter((booking) => !this.bookings.has(booking));
    this.expectSame('lost drafts', [], unreported);
    for (const [call, { Info: _draft, ...entry }] of this.entries) {
      const record = this.server.entities['Task'][call];
      const Comment = this.officeNotes.get(call)?.Comment;
      this.expectPart(`call ${call} at the server`, { ...entry, ...(Comment && { Comment }) }, record);
      const { ChangeDate: _, ...told } = record;
      this.expectPart(`call ${call} on the screen`, told, this.phone.call(call));
    }
    for (const [booking, NR] of this.bookings) {
      const shown = this.phone.data.getAllEntityItems('SCService2Call');
      const numbers = shown.filter(({ Userfield1 }) => Userfield1 === booking).map((record) => record.NR);
      this.expectSame(`numbers of ${booking}`, [NR], numbers);
    }
  }

  /** Whatever an odd server makes of the values is all right. */
  private expectPart(what: string, wanted: object, found: object | null): void {
    const fields = Object.keys(wanted);
    const part = Object.fromEntries(
      fields.map((field) => [field, tidy((found as Entry)?.[field as keyof Entry])]),
    );
    this.expectSame(what, tidyRecord(wanted), part);
  }

  private expectSame(what: string, wanted: unknown, found: unknown): void {
    const [a, b] = [wanted, found].map((value) => JSON.stringify(value));
    if (a !== b) this.complaints.push(`${what}: ${b} in place of ${a}`);
  }
}

function lasts({ since, latest }: { readonly since: number; readonly latest: number }): boolean {
  return latest - since >= longPatience;
}

function nameOfBooking(number: number): string {
  return `Booking ${number}`;
}

function isError(fate: Fate): boolean {
  return fate === 'fault' || (typeof fate === 'object' && 'status' in fate);
}

function hasDelay(fate: Fate): boolean {
  return typeof fate === 'object' && 'after' in fate;
}

function numberIn(comment: unknown): number {
  return Number(/\d+/.exec(String(comment))?.[0]);
}

function numberOf(body: string): number {
  return (JSON.parse(body) as Message).number;
}
