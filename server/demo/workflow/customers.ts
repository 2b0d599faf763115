import { EnumTaskStatus } from '../../../src/core/entities/enums/calls/enum-task-status';
import { button, details, fact, headline, page, words } from './layout';
import {
  cancelOf,
  choice,
  compare,
  end,
  flowElements,
  isSet,
  menuEntry,
  screen,
  service,
  start,
  type Step,
  subProcess,
} from './steps';
import { both, type Wording } from './wording';

const back = button('back', both('Back', 'Zurück'), { fill: 'outline' });
const newCall = button('newCall', both('Create call', 'Auftrag anlegen'));

const customerName = both('{{Customer.Name}}', '{{Customer.Name}}');
const address = '{{Customer.Street}}, {{Customer.PostalCode}} {{Customer.City}}';
const customerAddress = both(address, address);

/** Side lines of the day: calls that nobody has yet, and the customers with all that was done for them. */
export function poolAndCustomers(say: Wording): Readonly<Record<string, Step>> {
  const pool = say('Call pool', 'Auftragspool');
  const customers = say('Customers', 'Kunden');
  return {
    Start_Pool: menuEntry(pool, 4, 'Task_Pool'),
    Task_Pool: subProcess(pool, 'call-pool-process', '_SubProcess_Pool', 'End_Pool'),
    Cancel_Pool: cancelOf('Task_Pool', 'End_Pool'),
    End_Pool: end(),

    Start_Customers: menuEntry(customers, 5, 'Task_Customers'),
    Task_Customers: screen({ name: customers, impl: 'customer-list' }, 'Gateway_Customer'),
    Gateway_Customer: choice(isSet('Output', 'Customer'), 'Task_Customer', 'End_Customers'),
    Task_Customer: subProcess(customers, 'customer-base-process', '_SubProcess_Customer', 'Task_Customers'),
    Cancel_Customer: cancelOf('Task_Customer', 'Task_Customers'),
    End_Customers: end(),
  };
}

/** A call that is taken opens: else nothing would show whose it is now. */
export function poolProcess(say: Wording) {
  return {
    id: '_SubProcess_Pool',
    $type: 'bpmn:SubProcess',
    name: say('Calls', 'Aufträge'),
    impl: 'call-pool-process',
    configs: {},
    flowElements: flowElements({
      Start_Choice: start('Task_Choice'),
      Task_Choice: screen({ name: say('Call pool', 'Auftragspool'), impl: 'call-pool' }, 'Task_Question'),
      Task_Question: screen(
        {
          name: say('Call pool', 'Auftragspool'),
          layoutTemplates: page(
            [
              headline(
                words(
                  // The server's refusal leads back here: a colleague was faster.
                  both(
                    '{{@if(Task.Nr > 0)}}Take {{Task.Id}}?{{#else}}Already taken{{/if}}',
                    '{{@if(Task.Nr > 0)}}{{Task.Id}} übernehmen?{{#else}}Schon vergeben{{/if}}',
                  ),
                ),
              ),
              details(words(both('{{Task.Name}}', '{{Task.Name}}'))),
            ],
            [back, button('take', both('Take', 'Übernehmen'))],
          ),
        },
        'Gateway_Question',
      ),
      Gateway_Question: choice(compare('Output', 'Id', '==', 'take'), 'Task_Taken', 'Task_Choice'),
      Task_Taken: service(
        'set-call-state',
        { State: EnumTaskStatus.task_status_confirmed },
        'Task_TakenCall',
      ),
      Task_TakenCall: subProcess(say('Call', 'Auftrag'), 'call-process', '_SubProcess_Call', 'End_Choice'),
      Cancel_TakenCall: cancelOf('Task_TakenCall', 'End_Choice'),
      End_Choice: end(),
    }),
  };
}

/** The customer, his earlier calls, and a new one: whichever call is chosen is opened like any other. */
export function customerProcess(say: Wording) {
  return {
    id: '_SubProcess_Customer',
    $type: 'bpmn:SubProcess',
    name: say('Customer', 'Kunde'),
    impl: 'customer-base-process',
    configs: {},
    flowElements: flowElements({
      Start_Customer: start('Task_Details'),
      Task_Details: screen(
        {
          name: say('Customer', 'Kunde'),
          impl: 'customer-details',
          layoutTemplates: page(
            [
              headline(words(customerName)),
              details(
                words(customerAddress),
                fact('Customer', 'ContactPerson', both('Contact person', 'Ansprechpartner'), {
                  prefixIcon: 'person-circle-outline',
                }),
                fact('Customer', 'Phone', both('Phone', 'Telefon'), { prefixIcon: 'call', link: true }),
                fact('Customer', 'Info', both('Info', 'Info'), { prefixIcon: 'information-circle-outline' }),
              ),
            ],
            [button('history', both('Earlier calls', 'Frühere Aufträge'), { fill: 'outline' }), newCall],
          ),
        },
        'Gateway_Wish',
      ),
      Gateway_Wish: choice(compare('Output', 'Id', '==', 'history'), 'Task_History', 'Task_New'),
      Task_History: screen(
        {
          name: say('Earlier calls', 'Frühere Aufträge'),
          impl: 'customer-call-history',
          configs: {
            limit: 20,
            columns: [
              { customerHistoryColumn: 'showServicesAdded' },
              { customerHistoryColumn: 'showReportCount' },
            ],
          },
          layoutTemplates: page([headline(words(customerName))], [back, newCall]),
        },
        'Gateway_History',
      ),
      Gateway_History: choice(
        compare('Output', 'Type', '==', 'CallCreateOutput'),
        'Task_Load',
        'Gateway_HistoryButton',
      ),
      Gateway_HistoryButton: choice(compare('Output', 'Id', '==', 'newCall'), 'Task_New', 'Task_Details'),
      Task_New: screen({ name: say('New call', 'Neuer Auftrag'), impl: 'call-create' }, 'Gateway_New'),
      Gateway_New: choice(compare('Output', 'Type', '==', 'CallCreateOutput'), 'Task_Load', 'Task_Details'),
      Task_Load: service('load-call-by-id', null, 'Gateway_Loaded'),
      Gateway_Loaded: choice(isSet('Output', 'Success'), 'Task_CustomerCall', 'Task_Details'),
      Task_CustomerCall: subProcess(
        say('Call', 'Auftrag'),
        'call-process',
        '_SubProcess_Call',
        'End_Customer',
      ),
      Cancel_CustomerCall: cancelOf('Task_CustomerCall', 'Task_Details'),
      End_Customer: end(),
    }),
  };
}

/** A side line of the call: what is installed at the customer, and which of it the call is about. */
export function equipment(say: Wording): Readonly<Record<string, Step>> {
  const name = say('Equipment', 'Anlagen');
  return {
    Start_Equipment: menuEntry(name, 4, 'Task_Equipment'),
    Task_Equipment: screen(
      {
        name,
        impl: 'object-tree',
        configs: { allowEditObjectAssignment: true, showObjectHistory: true },
        layoutTemplates: {
          ...page([], [button('close', both('Close', 'Schließen'))]),
          detail: page(
            [
              details(
                fact('Object', 'Name', both('Name', 'Name'), { prefixIcon: 'cube' }),
                fact('Object', 'ObjectTypeGUID', both('Type', 'Art')),
                fact('Object', 'InfoFieldService', both('Info', 'Info'), {
                  prefixIcon: 'information-circle-outline',
                }),
                fact('Object', 'Modified', both('Modified', 'Geändert')),
              ),
            ],
            [],
          ).base,
        },
      },
      'End_Equipment',
    ),
    End_Equipment: end(),
  };
}
