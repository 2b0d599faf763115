import { TestBed } from '@angular/core/testing';
import { UserTaskLayoutFormService } from '../../layout/form/user-task-layout-form.service';
import { LayoutWorld } from '../../layout/shown-layout.fixture';
import { Remove } from '../../state/entities/entities.actions';
import { ReportingComponent } from './reporting.component';

/** Nobody looks at what is drawn on it. */
class SignaturePad extends HTMLElement {
  getDimensions = () => new Promise(() => {});
}

let world: LayoutWorld;
beforeAll(() => customElements.define('oxel-signature-pad', SignaturePad));
beforeEach(() => (world = new LayoutWorld()));

async function open() {
  const screen = TestBed.createComponent(ReportingComponent);
  screen.componentRef.setInput('currentActivity', { guid: 'a', parentGuid: '', impl: 'reporting' });
  await screen.whenStable();
  return screen;
}

function design(fields: string): void {
  world.store('ReportTemplateData', {
    NR: 1,
    Name: '',
    Type: 1,
    TemplateErrors: '',
    TemplateXml: `<report type="1"><page title="">${fields}</page></report>`,
    TemplatePellForm: '',
    TemplateDataItems: '[]',
    ModifiedOn: new Date(),
  });
}

it('shows a report as soon as the office has designed it', async () => {
  world.store('Task', { Nr: 17, ReportTemplateNo: 1 });
  const screen = await open();
  const page = screen.nativeElement as HTMLElement;
  expect(page.textContent).toContain('reporting_no_report_template_message');

  design('<field id="Remark"/>');
  await screen.whenStable();
  expect(page.textContent).not.toContain('reporting_no_report_template_message');
  expect(page.querySelector('#Remark')).not.toBeNull();
});

it('lets go of the technician when the office has taken the call away meanwhile', async () => {
  design('<field id="Remark"/>');
  world.store('Task', { Nr: 17, ReportTemplateNo: 1 });
  const screen = await open();
  const finish = vi.spyOn(screen.componentInstance, 'finishTask').mockReturnValue();
  world.engine.store.dispatch(new Remove('Task', [17]));
  screen.nativeElement.querySelector('#continue_button').dispatchEvent(new CustomEvent('buttonClick'));
  await screen.whenStable();
  expect(finish).toHaveBeenCalledOnce();
});

it('shows the latest measurement beside what was typed, until somebody has signed for one', async () => {
  design('<field id="Error" default="{37}" readOnly="true"/><field id="Remark"/><signature id="Sign"/>');
  const openAfter = async (UserField3: string, typed: Readonly<Record<string, string>>) => {
    world.store('Task', { Nr: 17, ReportTemplateNo: 1, UserField3 });
    const screen = await open();
    const { form } = screen.debugElement.injector.get(UserTaskLayoutFormService);
    const shown: unknown = form.getRawValue();
    for (const [name, value] of Object.entries(typed)) {
      form.controls[name].markAsDirty();
      form.controls[name].setValue(value);
    }
    screen.destroy();
    return shown;
  };
  await openAfter('0.005', { Remark: 'Level' });
  expect(await openAfter('0.002', { Sign: '1;2;' })).toEqual({ Error: '0.002', Remark: 'Level', Sign: '' });
  expect(await openAfter('0.001', {})).toEqual({ Error: '0.002', Remark: 'Level', Sign: '1;2;' });
});

describe.each(['typed', 'saved', 'typed before a restart'])('while somebody’s entries are %s', (how) => {
  const nothing = {};
  const before = { Pressure: '4 bar', Remark: '', Sign: '' };
  const theirs = { Pressure: '5 bar', Remark: 'Leaks', Sign: '' };
  const rows = (sign: number, values: Readonly<Record<string, string>>) =>
    Object.entries(values).map(([Name, Value], at) => {
      const place = { NR: sign * (at + 1), ReportIndex: at, ParentIndex: 0 };
      return { ...place, CallNo: 17, Type: 1, Name, Value };
    });

  it.each<[string, Readonly<Record<string, string>>, object]>([
    ['shows a colleague’s report that arrives', nothing, theirs],
    ['leaves them alone when a colleague’s report arrives', { Remark: 'Dry' }, { ...theirs, Remark: 'Dry' }],
    ['changes nothing that somebody has signed', { Sign: '1;2;' }, { ...before, Sign: '1;2;' }],
  ])('%s', async (_, filledIn, expected) => {
    design('<field id="Pressure"/><field id="Remark"/><signature id="Sign"/>');
    world.store('Task', { Nr: 17, ReportTemplateNo: 1 });
    world.store('ReportData', ...rows(1, before));
    let screen = await open();
    const layoutForm = () => screen.debugElement.injector.get(UserTaskLayoutFormService);
    for (const [name, value] of Object.entries(filledIn)) {
      layoutForm().form.controls[name].markAsDirty();
      layoutForm().form.controls[name].setValue(value);
    }
    if (how === 'saved') {
      const saved = rows(-1, { ...before, ...filledIn });
      world.store('ReportData', ...saved);
      layoutForm().settle({ ...before, ...filledIn });
      await screen.whenStable();
      const numbers = saved.map(({ NR }) => NR);
      world.engine.store.dispatch(new Remove('ReportData', numbers));
    }
    if (how === 'typed before a restart') {
      screen.destroy();
      screen = await open();
    }
    world.store('ReportData', ...rows(1, theirs));
    await screen.whenStable();
    expect(layoutForm().form.getRawValue()).toEqual(expected);
    expect(layoutForm().hasChanges).toBe(filledIn !== nothing);
  });
});
