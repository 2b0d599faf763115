import { TestBed } from '@angular/core/testing';
import { LayoutWorld } from '../../layout/shown-layout.fixture';
import { ReportingComponent } from './reporting.component';

it('shows a report as soon as the office has designed it', async () => {
  const world = new LayoutWorld();
  world.store('Task', { Nr: 17, ReportTemplateNo: 1 });
  const screen = TestBed.createComponent(ReportingComponent);
  const page = screen.nativeElement as HTMLElement;
  screen.componentRef.setInput('currentActivity', { guid: 'a', parentGuid: '', impl: 'reporting' });
  await screen.whenStable();
  expect(page.textContent).toContain('reporting_no_report_template_message');

  world.store('ReportTemplateData', {
    NR: 1,
    Name: '',
    Type: 1,
    TemplateErrors: '',
    TemplateXml: '<report type="1"><page title=""><field id="Remark"/></page></report>',
    TemplatePellForm: '',
    TemplateDataItems: '[]',
    ModifiedOn: new Date(),
  });
  await screen.whenStable();
  expect(page.textContent).not.toContain('reporting_no_report_template_message');
  expect(page.querySelector('#Remark')).not.toBeNull();
});
