import { EnumTaskMainType } from '../../../src/core/entities/enums/calls/enum-task-main-type';
import { EnumTaskStatus } from '../../../src/core/entities/enums/calls/enum-task-status';
import { address, button, details, fact, headline, listItem, page, words } from './layout';
import {
  cancelOf,
  choice,
  compare,
  end,
  flowElements,
  isSet,
  screen,
  service,
  start,
  subProcess,
  type Step,
} from './steps';
import { both, type Wording } from './wording';

const next = button('next', both('Next', 'Weiter'));
const onPage = page([headline(address())], [next]);

const line = (headingType: string, text: string) => ({
  type: 'heading' as const,
  config: { headingType, condensed: true, ignoreLayoutGrid: true },
  elements: [words(both(text, text))],
});
const rows = {
  groupHeaderItem: listItem(
    1,
    line('teaser', '{{Task.Name}}'),
    line('body', '{{Task.Street}}, {{Task.City}}'),
  ),
  listItem: listItem(
    1,
    line('teaser', '{{PurchasePackage.IdentCode}}'),
    line('body', '{{PurchaseArticle.Name}}'),
  ),
};

/** Not an empty crate that the customer gives back. */
const isArticle = {
  _type: 'FALSY_CHECK',
  v: { _type: 'PROPERTY_VALUE', e: 'ArticleType', p: 'CanBeReturned' },
};

/**
 * What the positions of the call come to: `kept` for each article that stays, `returned` for each empty crate. An order
 * that goes back costs nothing.
 */
const sum = (kept: string, returned: string) =>
  '{{@reduce(PurchasePackage.groups, 0) => p}}' +
  `{{@if(p.ArticleType.CanBeReturned == true)}}${returned}{{#else}}` +
  `{{@if(p.Purchase.ReturnsReason > 0)}}0{{#else}}${kept}{{/if}}{{/if}}{{/reduce}}`;
const ofPackage = (term: string) => `{{ ${term.replaceAll('.', 'p.PurchasePackage.')} }}`;
const all = ofPackage('.TotalPrice');
const deposit = ofPackage('.ActualQuantity * .DepositPricePerUnit');
/** What is left of the price, which is rounded: the rows of the bill must add up. */
const goods = ofPackage('.TotalPrice - .ActualQuantity * .DepositPricePerUnit');
const credit = ofPackage('0 - .TotalPrice');

/** Which kind of stop the driver has chosen; anything but a delivery leads on to the step named. */
export function stopsOfDriver(say: Wording, otherCall: string, list: string): Readonly<Record<string, Step>> {
  return {
    Gateway_Depot: choice(isSet('Task', 'DepotStop'), 'Task_Depot', 'Gateway_Stop'),
    Gateway_Stop: choice(isSet('Task', 'UserField2'), 'Task_Delivery', otherCall),
    Task_Depot: subProcess(say('Depot', 'Depot'), 'call-process', '_SubProcess_Depot', list),
    Cancel_Depot: cancelOf('Task_Depot', list),
    Task_Delivery: subProcess(say('Delivery', 'Lieferung'), 'call-process', '_SubProcess_Delivery', list),
    Cancel_Delivery: cancelOf('Task_Delivery', list),
  };
}

/** Everything for the day goes onto the truck, the last delivery first. */
export function depotProcess(say: Wording) {
  return {
    id: '_SubProcess_Depot',
    $type: 'bpmn:SubProcess',
    name: say('Depot', 'Depot'),
    impl: 'call-process',
    configs: { customTitle: '{{Task.Name}}' },
    flowElements: flowElements({
      Start_Depot: start('Task_LoadTruck'),
      Task_LoadTruck: screen(
        {
          name: say('Load', 'Beladen'),
          impl: 'packages',
          configs: {
            allowedPackageHandlingModes: 'manual+scanner',
            scanFeedback: 'sound+vibrate',
            strictSequenceLoading: true,
            driverInfoText: both('{{TourData.Info}}', '{{TourData.Info}}'),
          },
          layoutTemplates: rows,
        },
        'End_Depot',
      ),
      End_Depot: end(),
    }),
  };
}

/** From the way there to the money. A pick-up ends when the boxes are in the truck. */
export function deliveryProcess(say: Wording) {
  return {
    id: '_SubProcess_Delivery',
    $type: 'bpmn:SubProcess',
    name: say('Delivery', 'Lieferung'),
    impl: 'call-process',
    configs: { customTitle: '{{Task.Name}}' },
    flowElements: flowElements({
      Start_Delivery: start('Task_SetOff'),
      Task_SetOff: service(
        'set-call-state',
        { State: EnumTaskStatus.task_status_04_approach },
        'Task_WayToStop',
      ),
      Task_WayToStop: screen(
        {
          name: say('On the way', 'Anfahrt'),
          layoutTemplates: page(
            [
              headline(address()),
              details(
                fact('Task', 'Phone', both('Phone', 'Telefon'), { prefixIcon: 'call', link: true }),
                fact('Task', 'Info', both('Info', 'Info'), { prefixIcon: 'information-circle-outline' }),
              ),
            ],
            [button('arrived', both('Arrived', 'Angekommen'))],
          ),
        },
        'Task_AtCustomer',
      ),
      Task_AtCustomer: service(
        'set-call-state',
        { State: EnumTaskStatus.task_status_05_arrival },
        'Gateway_PickUp',
      ),
      Gateway_PickUp: choice(
        compare('Task', 'MainType', '==', EnumTaskMainType.task_main_type_a_b_call),
        'Task_PickUp',
        'Task_Unload',
      ),
      Task_PickUp: screen(
        { name: say('Pick up', 'Abholen'), impl: 'packages', layoutTemplates: rows },
        'Task_PickedUp',
      ),
      Task_PickedUp: service('set-call-state', { State: EnumTaskStatus.task_status_06_done }, 'End_PickUp'),
      End_PickUp: end(),

      Task_Unload: screen(
        {
          name: say('Unload', 'Entladen'),
          impl: 'package-list',
          configs: {
            filterBy: isArticle,
            sortBy: 'PurchasePackage.USERFIELD2',
            codeNotFound: say('Not for this customer', 'Nicht für diesen Kunden'),
            codeAlreadyScanned: say('Unloaded already', 'Schon entladen'),
            codeScanned: say('Unloaded', 'Entladen'),
            missedCodeScanned: say('Found after all', 'Doch noch gefunden'),
            codeMissed: say('Missing', 'Fehlt'),
            codeMissedQuery: say('Is this package missing?', 'Fehlt dieses Paket?'),
            pieChartCheckedLabel: say('Unloaded', 'Entladen'),
            pieChartMissedLabel: say('Missing', 'Fehlt'),
          },
          layoutTemplates: onPage,
        },
        'Task_HandOver',
      ),
      Task_HandOver: screen(
        {
          name: say('Hand over', 'Übergeben'),
          impl: 'packages',
          configs: { allPackagesPreselected: true },
          layoutTemplates: rows,
        },
        'Task_Articles',
      ),
      Task_Articles: screen(
        {
          name: say('Articles', 'Artikel'),
          impl: 'article-overview',
          configs: {
            filterBy: isArticle,
            groupBy: 'ArticleType.Name',
            sortBy: 'PurchaseArticle.Name',
            accordionExpanded: true,
            selectReturnReason: true,
            returnReasonHint: both('Why does the customer not keep it?', 'Warum behält der Kunde es nicht?'),
            returnReasonFilter: compare('OrderReturnsReason', 'VisualisationGroup', '==', 'article'),
            totalPriceRows: [
              { label: say('Incl. deposit', 'davon Pfand'), price: sum(deposit, '0') },
              { label: say('Total price', 'Gesamtpreis'), price: sum(all, '0') },
            ],
          },
          layoutTemplates: page([], [next]),
        },
        'Task_Empties',
      ),
      Task_Empties: screen(
        {
          name: say('Empties', 'Leergut'),
          impl: 'deposit',
          configs: {
            depositTypes: [
              { articleId: 'CRATE', pricePerUnit: 1.5 },
              { articleId: 'BOTTLE', pricePerUnit: 0.15 },
              { articleId: 'KEG', pricePerUnit: 30 },
            ],
            imageDir: 'articles',
            imageFileExt: 'png',
            countSteps: [{ amount: 1 }, { amount: 10 }],
            totalPriceRows: [
              { label: say('Deposit', 'Pfand'), price: sum('0', credit) },
              { label: say('Total price', 'Gesamtpreis'), price: sum(all, credit) },
            ],
          },
          layoutTemplates: page(
            [],
            [
              button('returned', both('Return an order', 'Bestellung zurückgeben'), { fill: 'outline' }),
              next,
            ],
          ),
        },
        'Gateway_Returns',
      ),
      Gateway_Returns: choice(compare('Output', 'Id', '==', 'returned'), 'Task_Returns', 'Task_Checkout'),
      Task_Returns: screen(
        {
          name: say('Orders', 'Bestellungen'),
          impl: 'order-return',
          configs: {
            purchaseItemRows: [
              {
                customText: both('Order {{Purchase.OrderNumber}}', 'Bestellung {{Purchase.OrderNumber}}'),
                textFormat: 'subheading',
              },
              { customText: '{{Purchase.Text}}', textFormat: 'body' },
            ],
            reasonPlaceholder: both('Reason for the return', 'Grund der Rückgabe'),
            returnReasonFilter: compare('OrderReturnsReason', 'VisualisationGroup', '==', 'order'),
          },
          layoutTemplates: page([], [next]),
        },
        'Task_Checkout',
      ),
      Task_Checkout: screen(
        {
          name: say('Checkout', 'Kasse'),
          impl: 'checkout',
          configs: {
            priceRows: [
              { label: 'checkout_delivered_label', price: sum(goods, '0') },
              { label: 'checkout_deposit_label', price: sum(deposit, '0') },
              { label: 'checkout_retoure_label', price: sum('0', credit) },
              { label: 'article_overview_total_price', price: sum(all, credit) },
            ],
          },
          layoutTemplates: page(
            [line('heading', '{{Task.Name}}')],
            [button('paid', both('Paid', 'Bezahlt'))],
          ),
        },
        'Task_Delivered',
      ),
      Task_Delivered: service(
        'set-call-state',
        { State: EnumTaskStatus.task_status_06_done },
        'End_Delivery',
      ),
      End_Delivery: end(),
    }),
  };
}
