import { texts } from './records/texts';

/** Its number among the languages of the server. */
export const german = 0;

/** What the server says, by its English words. Blanks in names are ordinary ones, as people search for them. */
const words: Readonly<Record<string, string>> = {
  ...Object.fromEntries(Object.values(texts).map(({ en, de }) => [en, de])),

  'The ring road is closed from 15:00.': 'Die Ringstraße ist ab 15 Uhr gesperrt.',
  'Filter changed, next one due in autumn.': 'Filter gewechselt, der nächste ist im Herbst fällig.',
  'Plant room in the basement, key at the ticket desk. Pump 2 is loud.':
    'Technikraum im Keller, Schlüssel an der Kasse. Pumpe 2 ist laut.',
  'Plant room in the basement, key at the ticket desk. No parking in Badgasse on market days.':
    'Technikraum im Keller, Schlüssel an der Kasse. An Markttagen in der Badgasse nicht parken.',
  'Report at the gate. The yard must stay clear.': 'Am Tor melden. Der Hof muss frei bleiben.',
  'Level sensor in tank 1 fails now and then.': 'Der Füllstandsensor in Behälter 1 fällt ab und zu aus.',
  'Two parcels, no name at the door.': 'Zwei Pakete, kein Name an der Tür.',
  'Lessons until 13:00, boiler room only.': 'Unterricht bis 13 Uhr, nur in den Heizungskeller.',
  'Oven 3 stays cold.': 'Ofen 3 bleibt kalt.',
  'Both ovens are cold.': 'Beide Öfen sind kalt.',
  'Collect spare parts': 'Ersatzteile abholen',
  'Have the van’s tyres changed': 'Reifen wechseln lassen',
  'Main store': 'Hauptlager',
  'Store at the harbour': 'Lager am Hafen',
  Doctor: 'Arzt',
  'Circuit diagram hall 1.pdf': 'Schaltplan Halle 1.pdf',
  'Site plan.png': 'Lageplan.png',
  'Way to the well.png': 'Weg zum Brunnen.png',

  'Pool water plant PW-1': 'Badewasseranlage PW-1',
  'Pool water plant': 'Badewasseranlage',
  'Circulation pump UP-1': 'Umwälzpumpe UP-1',
  'Circulation pump UP-2': 'Umwälzpumpe UP-2',
  'Circulation pump 1': 'Umwälzpumpe 1',
  'Circulation pump 2': 'Umwälzpumpe 2',
  'Motor 5.5 kW': 'Motor 5,5 kW',
  'Frequency converter FC-2': 'Frequenzumrichter FC-2',
  'Frequency converter': 'Frequenzumrichter',
  'Chlorine dosing CD-1': 'Chlordosierung CD-1',
  'Chlorine dosing': 'Chlordosierung',
  'Ventilation pool hall VE-1': 'Lüftung Schwimmhalle VE-1',
  Ventilation: 'Lüftung',
  'Heat exchanger HX-1': 'Wärmetauscher HX-1',
  'Heat exchanger': 'Wärmetauscher',
  'Lift to the plant room': 'Aufzug zum Technikraum',
  Lift: 'Aufzug',
  'Oven 3': 'Ofen 3',
  Oven: 'Ofen',
  Boiler: 'Kessel',
  'Shaft seal replaced in June. Suction side valve turns hard: open it slowly, a quarter turn at a time.':
    'Wellendichtung im Juni erneuert. Das Ventil auf der Saugseite geht schwer: langsam öffnen, je eine Vierteldrehung.',
  'Water below the pump.': 'Wasser unter der Pumpe.',
  'Yearly check.': 'Jährliche Prüfung.',
  'Yearly check': 'Jährliche Prüfung',
  'Shaft seal 28 mm': 'Wellendichtung 28 mm',
  'Shaft seal replaced, trial run 20 min without leak.':
    'Wellendichtung erneuert, 20\u00a0Min. Probelauf, alles dicht.',

  Water: 'Wasser',
  'Small parts and travel': 'Kleinteile und Anfahrt',
  'Adjust chlorine dosing': 'Chlordosierung einstellen',
  'Check overflow valve': 'Überströmventil prüfen',
  'Rinse sand filter': 'Sandfilter spülen',
  'Backwash, both directions': 'Rückspülen, beide Richtungen',
  'Sand filter rinsed until the water ran clear.': 'Sandfilter gespült, bis das Wasser klar war.',
  'Fault finding, pool pump': 'Fehlersuche, Badewasserpumpe',
  'Fault traced and noted in the machine book. Charged by the minute.':
    'Fehler gefunden und im Maschinenbuch vermerkt. Abrechnung nach Minuten.',
  'Replace shaft seal': 'Wellendichtung erneuern',
  'Replace pump motor up to 5 kW': 'Pumpenmotor bis 5 kW erneuern',
  'Trial run under load': 'Probelauf unter Last',
  'Screws, seals and grease': 'Schrauben, Dichtungen und Fett',
  'Travel, zone 2': 'Anfahrt, Zone 2',
  'Dispose of refrigerant': 'Kältemittel entsorgen',
  'Repair of belt drives': 'Riemenantriebe reparieren',

  Cable: 'Kabel',
  'Cable drum': 'Kabeltrommel',
  'Circulation pump 25-60, 180 mm': 'Umwälzpumpe 25-60, 180 mm',
  'Hose, any length': 'Schlauch, jede Länge',
  'Copper pipe 22 mm': 'Kupferrohr 22 mm',
  'b seal 44 × 32 × 2': 'b-Dichtung 44×32×2',
  'B seal 56 × 42 × 2': 'B-Dichtung 56×42×2',
  'Leak detection spray 400 ml': 'Lecksuchspray',
  pc: 'St.',
  can: 'Gebinde',
  crate: 'Kasten',
  tray: 'Blech',
  box: 'Karton',
  bag: 'Beutel',

  'Mechanical seal': 'Gleitringdichtung',
  'Non-return valve': 'Rückschlagventil',
  'Pressure gauge': 'Manometer',
  Dry: 'Trocken',
  Rain: 'Regen',

  'Ramp 4. Chilled boxes last, next to the door.': 'Rampe 4. Gekühltes zuletzt, gleich an die Tür.',
  'Kiosk, entrance at the back.': 'Kiosk, Eingang hinten.',
  Dairy: 'Molkereiprodukte',
  Beverages: 'Getränke',
  Bread: 'Brot',
  Empties: 'Leergut',
  'Weekly order, kitchen': 'Wochenbestellung Küche',
  'Kiosk supplies': 'Ware für den Kiosk',
  'Cleaning agents': 'Reinigungsmittel',
  'Empty bread boxes': 'Leere Brotkisten',
  'Milk 3.5 %, 1 l': 'Milch 3,5 %, 1 l',
  'Yoghurt, natural, 500 g': 'Joghurt natur, 500 g',
  'Mountain cheese, whole piece': 'Bergkäse am Stück',
  'Butter, unsalted, 250 g': 'Butter, ungesalzen, 250 g',
  'Butter, salted, 250 g': 'Butter, gesalzen, 250 g',
  'Apple juice, cloudy, 6 × 1 l': 'Apfelsaft, naturtrüb, 6 × 1 l',
  'Water, still, 12 × 0.7 l': 'Wasser, still, 12 × 0,7 l',
  'Bread and rolls, tray of 40': 'Brot und Brötchen, 40 auf dem Blech',
  'Herbal tea, 100 bags': 'Kräutertee, 100 Beutel',
  'Paper napkins, 500 pieces': 'Papierservietten, 500 Stück',
  'Beverage crate, 12 × 0.7 l': 'Getränkekiste, 12 × 0,7 l',
  'Glass bottle 0.7 l': 'Glasflasche 0,7 l',
  'Keg 30 l': 'Fass 30 l',
  'Ice cream, 24 pieces': 'Eis, 24 Stück',
  'Chips, deep-frozen, 2.5 kg': 'Pommes frites, tiefgekühlt, 2,5 kg',
  'Paper cups 0.3 l, 1000 pieces': 'Pappbecher 0,3 l, 1000 Stück',
  'Neutral cleaner, 10 l': 'Neutralreiniger, 10 l',
  'Bread box, empty': 'Brotkiste, leer',
  'K3 chilled': 'K3 gekühlt',
  'Best-before date too short': 'Haltbarkeit zu kurz',
  'Wrong article delivered': 'Falscher Artikel geliefert',
  'Nobody there to accept the chilled goods': 'Niemand da, der Gekühltes annimmt',
  'Ordered twice': 'Doppelt bestellt',
  Damaged: 'Beschädigt',

  'Between 08:00 and 10:00, first call of the day': 'Zwischen 8 und 10 Uhr, erster Auftrag des Tages',
  'After Stadtbücherei Lindhofen': 'Nach der Stadtbücherei Lindhofen',
  'Nobody is free in this time': 'In dieser Zeit ist niemand frei',
  'The server does not know this call': 'Der Server kennt diesen Auftrag nicht',
  'The server does not know this call.': 'Der Server kennt diesen Auftrag nicht.',
  'The server does not know this customer.': 'Der Server kennt diesen Kunden nicht.',
  'The old password is wrong.': 'Das alte Passwort ist falsch.',
  'The new password is empty.': 'Das neue Passwort fehlt.',
};

/** What stands on reports. The names of their fields stay: values are kept by them. */
const labels: Readonly<Record<string, string>> = {
  System: 'Anlage',
  'Serial no.': 'Seriennr.',
  'Operating pressure (bar)': 'Betriebsdruck (bar)',
  'Next maintenance': 'Nächste Wartung',
  'Safety check': 'Sicherheitsprüfung',
  'Emergency stop tested': 'Not-Aus geprüft',
  'Guards &amp; covers in place': 'Schutzgitter &amp; Abdeckungen angebracht',
  'Faults found': 'Gefundene Mängel',
  Component: 'Bauteil',
  Fault: 'Mangel',
  Repaired: 'Behoben',
  'Second visit needed': 'Zweiter Termin nötig',
  'What for?': 'Wofür?',
  "='Call ' + context.task.displayId + ', ' + context.task.customerName":
    "='Auftrag ' + context.task.displayId + ', ' + context.task.customerName",
  'Work carried out': 'Ausgeführte Arbeit',
  'Name in block letters': 'Name in Druckbuchstaben',
  'Signature of the customer': 'Unterschrift des Kunden',
};

const label = /(text="|"(?:text|label)":")([^"]*)/g;

/** An answer for whoever works in German. What the device itself has just said comes back word for word. */
export function inGerman(content: unknown, request: string): unknown {
  if (Buffer.isBuffer(content)) return content;
  return JSON.parse(JSON.stringify(content), (field, value: unknown) => {
    if (typeof value !== 'string' || request.includes(JSON.stringify(value))) return value;
    return field.startsWith('Template')
      ? value.replace(label, (_, start: string, word: string) => start + (labels[word] ?? word))
      : wordInGerman(value);
  });
}

export function wordInGerman(text: string): string {
  return words[text] ?? text.replace(/^Press fitting /, 'Pressbogen ');
}
