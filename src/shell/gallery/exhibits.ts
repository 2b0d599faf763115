/** A component of the gallery: its members with the values to start with, what stands inside and what it tells. */
export interface Exhibit {
  tag: string;
  members: Record<string, unknown>;
  events?: string[];
  /** What a screen gives back when the component asks for it by an event. */
  answers?: Record<string, (detail: never) => Record<string, unknown>>;
  /** Markup placed inside the component. */
  content?: string;
  /** For components that fill or overlay a positioned container: its height. */
  stageHeight?: number;
}

export interface ExhibitRoom {
  name: string;
  exhibits: Exhibit[];
}

const longText = 'Kundendienstmitarbeiterbesprechung und Sicherheitsunterweisung in der Pumpenanlage';

const lines = (count: number) => Array.from({ length: count }, (_, at) => `<p>Line ${at + 1}</p>`).join('');

const accordionItem = (name: string) => `
  <oxel-accordion-item>
    <oxel-accordion-summary item-key="${name}">
      ${name} <oxel-badge value="2" fill="outline"></oxel-badge>
    </oxel-accordion-summary>
    <oxel-accordion-detail item-key="${name}"><p>0.5 l</p><p>1 l</p></oxel-accordion-detail>
  </oxel-accordion-item>`;

/** A tile that nobody has to serve: its own place, on a checked ground. */
const drawTile = async (request: string) => {
  const [x, y, z] = ['x', 'y', 'z'].map((name) => request.split(`<${name}>`)[1].split('<')[0]);
  const tile = new OffscreenCanvas(256, 256);
  const pen = tile.getContext('2d')!;
  pen.fillStyle = (Number(x) + Number(y)) % 2 ? '#eef2f5' : '#dce3e9';
  pen.fillRect(0, 0, 256, 256);
  pen.fillStyle = '#14202b';
  pen.fillText(`${z}/${x}/${y}`, 8, 16);
  return (await tile.convertToBlob()).arrayBuffer();
};

const tree = [
  {
    id: 'StartEvent_1',
    label: 'Working day',
    active: true,
    children: [
      { id: 'StartEvent_2', label: 'Material orders', marked: true, children: [] },
      {
        id: 'StartEvent_3',
        label: 'Appointment proposals',
        disabled: true,
        children: [{ id: 'StartEvent_4', label: 'Next week', children: [] }],
      },
    ],
  },
  { id: 'StartEvent_5', label: 'Call pool', children: [] },
  { id: 'StartEvent_6', label: 'Emergency timer', marked: true, children: [] },
];

const at = (days: number, hours: number, minutes = 0) => {
  const today = new Date();
  return new Date(today.getFullYear(), today.getMonth(), today.getDate() + days, hours, minutes);
};

const entries = [
  [0, 8, 0, 90, 'Stadtbücherei', '#fbc02d', 6],
  [0, 9, 35, 20, 'Traffic jam', '#f5a833', 6],
  [0, 10, 30, 75, 'Hallenbad Lindhofen', '#fbc02d', 5],
  [0, 12, 0, 30, 'Break', '#94a3bc', 2],
  [0, 13, 5, 75, longText, '#fbc02d', 3],
  [0, 14, 30, 45, 'Parts pick-up', '#e0560b', 2],
  [1, 7, 30, 120, 'Kreisklinik, Bettenhaus', '#fbc02d', 2],
  [1, 12, 45, 150, 'Grundschule Am Wall', '#fbc02d', 3],
] as const;

const calendarEvents = [
  ...entries.map(([day, hours, minutes, duration, text, color, status], index) => ({
    id: String(100 + index),
    start: at(day, hours, minutes),
    duration,
    text,
    color,
    statusColor: `var(--kvx-status-color-${status})`,
    type: 'task',
    allDay: false,
  })),
  { id: '200', start: at(2, 0), duration: 1440, text: 'Training', color: '#5b6b85', allDay: true },
];

export const exhibitRooms: ExhibitRoom[] = [
  {
    name: 'Display',
    exhibits: [
      { tag: 'oxel-icon', members: { name: 'construct', color: 'primary', size: 'large', fontSize: '' } },
      {
        tag: 'oxel-text',
        members: { text: longText, textType: 'heading', condensed: false, color: '', customColor: '' },
      },
      {
        tag: 'oxel-label',
        members: {
          label: 'Scheduled arrival',
          color: '',
          internal: false,
          prefixed: false,
          condensed: false,
        },
      },
      { tag: 'oxel-title', members: { color: '', size: '' }, content: 'S-20418 - Material' },
      { tag: 'oxel-separator', members: { lineType: 'dashed', opacity: 'neutral' } },
      {
        tag: 'oxel-badge',
        members: {
          value: '12 / 14',
          icon: '',
          fill: 'solid',
          color: 'note',
          badgeMargin: { marginLeft: '8px' },
        },
      },
      { tag: 'oxel-file-image', members: { fileType: 'pdf', maxSize: 64 } },
      {
        tag: 'oxel-event-item',
        members: { text: 'Collect spare parts', color: '#fbc02d', elevation: false },
        events: ['eventClick'],
      },
      {
        tag: 'oxel-progress-bar',
        members: { value: 0.4, type: 'determinate', color: 'success', spokenLabel: 'Sent' },
      },
      {
        tag: 'oxel-total-price-bar',
        members: {
          label: '',
          price: 0,
          pricePositions: [
            { label: 'Net', price: '84.00 €' },
            { label: 'VAT', price: '15.96 €', color: 'medium' },
            { label: 'Total', price: '99.96 €' },
          ],
        },
      },
      {
        tag: 'oxel-pie',
        members: {
          volume: 14,
          finished: 10,
          contentName: 'Pakete',
          slices: [
            { amount: 9, color: 'success', legend: 'Entladen' },
            { amount: 1, color: 'warning', legend: 'Fehlt' },
          ],
          centerColor: 'white',
          size: '',
        },
      },
      {
        tag: 'oxel-dot',
        members: {
          text: '10:30',
          icon: 'construct',
          color: 'var(--kvx-status-foreground-color-5)',
          background: 'var(--kvx-status-color-5)',
          raised: true,
          underline: false,
          large: false,
        },
      },
    ],
  },
  {
    name: 'Controls',
    exhibits: [
      {
        tag: 'oxel-button',
        members: { color: '', fill: '', expand: '', shape: '', size: '', disabled: false, type: 'button' },
        events: ['buttonClick'],
        content: 'Customer absent <oxel-icon slot="end" name="arrow-forward"></oxel-icon>',
      },
      {
        tag: 'oxel-button-group',
        members: { align: 'flex-end', wrap: 'wrap', hidden: false, internalSpacing: {} },
        content: `
          <oxel-button fill="outline" expand="block">Kunde nicht angetroffen</oxel-button>
          <oxel-button expand="block">Weiter</oxel-button>`,
      },
      {
        tag: 'oxel-toggle-button',
        members: {
          trueIconName: 'hand-right-outline',
          falseIconName: 'barcode-sharp',
          buttonId: 'scanner',
          spokenLabel: 'By hand',
          defaultState: true,
        },
        events: ['toggleButtonClick'],
      },
      {
        tag: 'oxel-searchbar',
        members: { value: '', placeholder: 'Search', debounce: 50, color: '', mode: '' },
        events: ['ionChange'],
      },
      {
        tag: 'oxel-autocomplete',
        members: {
          datalist: { 'Ada Krüger (T204)': 'T204', 'Bela Nagy (T117)': 'T117', 'Iva Krüger (T209)': 'T209' },
          inputValue: '',
          value: '',
          placeholder: 'User',
          matchFrom: 'all',
          minMatchingChars: 3,
          autoMatch: false,
          autoClear: false,
          autoClearDelay: 2000,
          autofocus: false,
          capitalize: false,
          clearable: true,
          color: '',
          disabled: false,
          inputmode: '',
          labelPosition: '',
          required: false,
          type: 'text',
        },
        events: [
          'ionChange',
          'valueChanged',
          'autocompleteMatched',
          'autocompleteNoPossibleMatch',
          'valueOnEnterPressed',
        ],
      },
      {
        tag: 'oxel-options-list',
        members: {
          options: ['Ada Krüger (T204)', 'Iva Krüger (T209)'],
          spokenLabel: 'Users',
          selected: '',
          size: {},
          position: {},
        },
        events: ['optionsListSelect'],
      },
      {
        tag: 'oxel-context-menu',
        members: {
          options: [
            { id: 'agenda', icon: 'reorder-three-outline', label: 'Agenda' },
            { id: 'day', icon: 'today-outline', label: 'Day' },
            { id: 'week', icon: 'calendar-outline', label: 'Week' },
          ],
          parentId: 'view',
        },
        events: ['kvxContextMenuSelection'],
      },
      {
        tag: 'oxel-amount',
        members: {
          dataId: 'D 118',
          minAmount: 0,
          maxAmount: 10,
          actualAmount: 3,
          isDivisible: true,
          countSteps: [1],
          showMaxAmount: false,
          manualInput: true,
          useFloatingPoint: false,
          readonlyAmount: false,
          amountColor: '',
          unit: '',
          dataTestid: 'seal',
          skipEmitOnBlur: false,
          spokenLabel: 'Flat seal',
        },
        events: ['changeAmount', 'inputChange'],
        answers: { changeAmount: ({ actualAmount }: { actualAmount: number }) => ({ actualAmount }) },
      },
      {
        tag: 'oxel-label-ion',
        members: { color: '', cssColor: '', padding: { paddingLeft: '16px' }, position: 'stacked' },
        content: 'Serial no.',
      },
    ],
  },
  {
    name: 'Lists',
    exhibits: [
      {
        tag: 'oxel-item',
        members: {
          icon: 'call',
          suffixIcon: 'chevron-forward',
          divider: 'half',
          condensed: false,
          internal: false,
          prefixed: false,
          primaryActionTrigger: 'default',
          enableSecondaryAction: true,
          testId: 'item',
          contentAlign: 'flex-start',
          enablePrimaryAction: false,
        },
        events: ['primaryAction', 'secondaryAction'],
        content: `
          <oxel-label slot="label" internal prefixed condensed label="Phone"></oxel-label>
          <oxel-text>05999 20 41 70</oxel-text>`,
      },
      {
        tag: 'oxel-group',
        members: { summary: 'Opening hours', expanded: false, condensed: false, internal: false },
        content:
          '<oxel-badge slot="summary" value="2" color="success"></oxel-badge><p>Mo-Fr: 08:00 - 12:00</p>',
      },
      {
        tag: 'oxel-accordion',
        members: {
          itemKeys: ['Beverages', 'Dairy'],
          expandButtonLabel: 'Expand all',
          collapseButtonLabel: 'Collapse all',
          expanded: false,
        },
        events: ['toggleExpand'],
        content: ['Beverages', 'Dairy'].map(accordionItem).join(''),
      },
      {
        tag: 'oxel-accordion-summary',
        members: {
          itemKey: 'Deposit',
          optionsMenu: [{ id: 'resetGroupOption', icon: 'trash-outline', label: 'Take none' }],
          color: 'secondary',
        },
        events: ['toggleExpand'],
        content: 'Deposit',
      },
      {
        tag: 'oxel-tour-item',
        members: {
          dotText: '15:40',
          dotIcon: 'construct',
          dotColor: 'var(--kvx-status-foreground-color-2)',
          dotBackground: 'var(--kvx-status-color-2)',
          dotPosition: 'top',
          relationDots: [
            {
              dotText: 'S-20421',
              dotIcon: 'arrow-up-outline',
              dotBackground: 'var(--ion-color-warning-shade)',
              dotColor: '#ffffff',
            },
          ],
          tourItemId: 3,
          mapShow: true,
          mapX: 1103000,
          mapY: 5210000,
          mapZoom: '8',
          mapHeight: '192px',
          loadLeafletTile: drawTile,
          card: true,
          condensed: false,
          disabled: false,
          overlay: false,
        },
        events: ['tourItemClick', 'relationDotClick'],
        content: `
          <oxel-item slot="content" icon="call">05999 20 41 70</oxel-item>
          <oxel-group slot="details" summary="Calls in container"><a href="#/gallery">Feuerwache 2</a></oxel-group>`,
      },
      {
        tag: 'oxel-tree',
        members: {
          items: tree,
          dataTestid: 'tree',
          initialExpandedItems: new Set(),
          idProperty: 'id',
          labelProperty: 'label',
          childrenProperty: 'children',
          showDetailsButton: false,
        },
        events: ['detailsClick', 'toggleExpansion'],
      },
    ],
  },
  {
    name: 'Messages',
    exhibits: [
      {
        tag: 'oxel-notification',
        members: {
          type: 'warning',
          titleText: 'No network connection',
          bodyText:
            'To consider the remaining working time in the calculation of the route, a connection to the server is necessary.',
          showIcon: true,
        },
      },
      {
        tag: 'oxel-floating-message',
        members: { icon: 'cafe', text: 'Break since 00:24:10', color: 'secondary', hide: true },
        events: ['floatingMessageClick'],
        content: '(Click here to close)',
      },
    ],
  },
  {
    name: 'Frame',
    exhibits: [
      {
        tag: 'oxel-floating-menu',
        members: {
          icon: 'pause',
          buttons: [
            { id: 'break', icon: 'cafe', label: 'Break', position: 'north-west' },
            { id: 'intraday', icon: 'stopwatch-outline', label: 'Absence during the day', position: 'north' },
            { id: 'absence', icon: 'pause', label: 'Absence', position: 'north-east' },
            { id: 'traffic', icon: 'car', label: 'Traffic jam', position: 'east' },
          ],
          hide: true,
          spokenLabel: 'Break',
        },
        events: ['floatingMenuOpen', 'floatingMenuItemClick', 'floatingMenuButtonClick'],
      },
      {
        tag: 'oxel-stepper',
        members: { steps: 5, activeStep: 2, selectedStep: 2, fadeOut: false },
        events: ['indexChange'],
        stageHeight: 64,
      },
      {
        tag: 'oxel-content',
        members: {
          contentPadding: { paddingTop: '0' },
          contentMargin: {},
          zIndex: 0,
          overflowIndicator: true,
          overflowThreshold: 16,
        },
        content: lines(12),
        stageHeight: 200,
      },
      { tag: 'oxel-header', members: { headerPadding: {} }, content: 'Above the content' },
      {
        tag: 'oxel-footer',
        members: { fixed: true, edge: 'fade', footerPadding: {} },
        content: '<oxel-button expand="block">Next</oxel-button>',
        stageHeight: 120,
      },
      {
        tag: 'oxel-subheader',
        members: {
          text: 'Pumps',
          icon: 'cube',
          prefixed: false,
          internal: false,
          primary: true,
          topSpacing: 'S',
          bottomSpacing: 'S',
          as: '',
          color: '',
        },
      },
      {
        tag: 'oxel-slides',
        members: { currentIndex: 1, slideId: 1 },
        content: 'Page 1',
        stageHeight: 64,
      },
    ],
  },
  {
    name: 'Day',
    exhibits: [
      {
        tag: 'oxel-scheduler-calendar',
        members: {
          events: calendarEvents,
          view: 'threeDays',
          zoom: 48,
          locale: 'en',
          timeSystem: '24',
          synchronizedPeriod: { startDate: at(-1, 0), endDate: at(7, 0) },
          selectedDate: at(0, 0),
          translation: {},
          hideNav: false,
          disableTimeNowMarker: false,
          testId: 'calendar',
        },
        events: ['schedulerEventClick'],
        stageHeight: 640,
      },
      {
        tag: 'oxel-map',
        members: {
          center: '[5210000, 1103000]',
          zoom: '8',
          locations: [
            [5210000, 1103000],
            [5214000, 1110000],
            [5206000, 1099000],
          ],
          loadLeafletTile: drawTile,
        },
        events: ['mapMessage'],
        stageHeight: 240,
      },
      {
        tag: 'oxel-map-container',
        members: { isBackground: false, height: '120px', width: '100%' },
        content: '<oxel-map center="[5210000, 1103000]" zoom="9"></oxel-map>',
        stageHeight: 400,
      },
    ],
  },
  {
    name: 'Camera',
    exhibits: [
      {
        tag: 'oxel-scanner',
        members: { disableScanAnimation: false, scanAnimationHighlight: false, dataTestid: 'scan' },
        events: ['scanResult'],
        stageHeight: 480,
      },
    ],
  },
  {
    name: 'Signature',
    exhibits: [
      {
        tag: 'oxel-signature-pad',
        members: {
          readonlySignature: false,
          ignoreVelocity: false,
          spokenLabel: 'Signature of the customer',
        },
        events: ['isCleared', 'strokeEnd'],
      },
    ],
  },
];
