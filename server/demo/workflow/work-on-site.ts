import { address, button, details, fact, headline, page, words } from './layout';
import { end, menuEntry, screen, service, type Step } from './steps';
import { both, type Wording, type WorkflowText } from './wording';

/** Over a list that goes from edge to edge. */
const heading = (text: WorkflowText) => {
  const { config, ...fieldset } = headline(words(text));
  return { ...fieldset, config: { ...config, prefixed: false } };
};
const next = button('next', both('Next', 'Weiter'));

/** What is done for the customer and what is to be seen of it. They lead to the step named. */
export function servicesAndFiles(say: Wording, following: string): Readonly<Record<string, Step>> {
  return {
    Task_Services: screen(
      {
        name: say('Services', 'Leistungen'),
        impl: 'call-service',
        configs: { allowServiceEditing: true, allowDeleteService: true, allowNewServices: true },
        layoutTemplates: page([heading(both('Services', 'Leistungen'))], [next]),
      },
      'Task_RegisterServices',
    ),
    Task_RegisterServices: service('register-service', null, 'Task_Files'),
    Task_Files: screen(
      {
        name: say('Photos and documents', 'Fotos und Dokumente'),
        impl: 'attachment-list',
        layoutTemplates: page([heading(both('Photos and documents', 'Fotos und Dokumente'))], [next]),
      },
      following,
    ),
  };
}

/** A side line of the call: when does the customer want the next visit? */
export function nextAppointment(say: Wording): Readonly<Record<string, Step>> {
  const name = say('Appointment', 'Termin');
  return {
    Start_Appointment: menuEntry(name, 3, 'Task_Appointment'),
    Task_Appointment: screen(
      {
        name,
        impl: 'call-appointments',
        configs: { confirmExactly: true, confirm: true },
        layoutTemplates: page(
          [
            headline(address()),
            details(fact('Task', 'Phone', both('Phone', 'Telefon'), { prefixIcon: 'call', link: true })),
          ],
          [next],
        ),
      },
      'End_Appointment',
    ),
    End_Appointment: end(),
  };
}
