import { EnumMaterialTableType } from '../../../src/core/entities/enums/material/enum-material-table-type';
import { button, details, fact, page } from './layout';
import { choice, compare, end, menuEntry, screen, service, type Step } from './steps';
import { both, type Wording } from './wording';

const material = (say: Wording) => say('Material', 'Material');

/** What was used on the call, from the van or not, and its way to the server. What is missing can be ordered. */
export function materialSteps(say: Wording, next: string): Readonly<Record<string, Step>> {
  return {
    Task_Material: screen(
      {
        name: material(say),
        impl: 'material-stock',
        configs: { useFloatingPointInput: true, showMaterialMaster: true },
        layoutTemplates: page(
          [],
          [
            button('order', both('Order', 'Bestellen'), { fill: 'outline' }),
            button('next', both('Next', 'Weiter')),
          ],
        ),
      },
      'Gateway_Missing',
    ),
    Gateway_Missing: choice(compare('Output', 'Id', '==', 'order'), 'Task_OrderForCall', 'Task_BookMaterial'),
    Task_OrderForCall: catalogue(say, say('Order material', 'Material bestellen'), 'Task_Material'),
    Task_BookMaterial: service('material-booking', null, next),
  };
}

/** Side lines of the day: order what is missing on the van, and book what has arrived. */
export function materialOrdering(say: Wording): Readonly<Record<string, Step>> {
  const orders = say('Material orders', 'Materialbestellungen');
  return {
    Start_Catalogue: menuEntry(material(say), 6, 'Task_Catalogue'),
    Task_Catalogue: catalogue(say, material(say), 'End_Catalogue'),
    End_Catalogue: end(),

    // Its screen never finishes: it is left by the side menu.
    Start_Orders: menuEntry(orders, 7, 'Task_Orders'),
    Task_Orders: screen({ name: orders, impl: 'material-order-list' }, 'End_Orders'),
    End_Orders: end(),
  };
}

/** Every material, to be ordered for the van, for a store or, from within a call, for that call. */
function catalogue(say: Wording, name: string, next: string): Step {
  return screen(
    {
      name,
      impl: 'material',
      configs: {
        allowFinishTask: true,
        useTeamFilterForMaterialRestockList: true,
        orderTypes: [
          {
            label: say('For my van', 'Für mein Fahrzeug'),
            stockToType: EnumMaterialTableType.enummaterialtabletype_engineer,
          },
          {
            label: say('For this call', 'Für diesen Auftrag'),
            onlyInTask: true,
            stockToType: EnumMaterialTableType.enummaterialtabletype_store,
            stockToId: 'S-{{Engineer.Nr}}',
          },
          {
            label: say('For a store', 'Für ein Lager'),
            stockToType: EnumMaterialTableType.enummaterialtabletype_store,
            manualStoreSelect: true,
          },
        ],
      },
      layoutTemplates: { detail: page([materialDetails()], []).base },
    },
    next,
  );
}

function materialDetails() {
  return details(
    fact('MaterialMaster', 'Name', both('Name', 'Name')),
    fact('MaterialMaster', 'Text', both('Description', 'Beschreibung')),
    fact('MaterialMaster', 'Price', both('Price', 'Preis')),
    fact('MaterialMaster', 'MinimumStock', both('Minimum stock', 'Mindestbestand')),
  );
}
