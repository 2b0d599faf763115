import { TestBed } from '@angular/core/testing';
import { UserTaskLayoutFormService } from '../../layout/form/user-task-layout-form.service';
import { LayoutWorld } from '../../layout/shown-layout.fixture';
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
