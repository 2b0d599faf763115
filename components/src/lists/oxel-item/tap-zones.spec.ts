import { type PrimaryActionTrigger, type Zone, actionOfZone } from './tap-zones';

const zones: Zone[] = ['prefix', 'content', 'suffix'];

it.each<[PrimaryActionTrigger, boolean, (string | undefined)[]]>([
  ['default', false, ['primaryAction', 'primaryAction', undefined]],
  ['default', true, ['primaryAction', 'primaryAction', 'secondaryAction']],
  ['content', true, [undefined, 'primaryAction', 'secondaryAction']],
  ['prefix', false, ['primaryAction', undefined, undefined]],
  ['suffix', true, [undefined, undefined, 'primaryAction']],
  ['suffix', false, [undefined, undefined, undefined]],
])(
  'with the trigger "%s" and a tappable suffix %s, the zones send %j',
  (trigger, isSuffixTappable, actions) => {
    expect(zones.map((zone) => actionOfZone(zone, trigger, isSuffixTappable))).toEqual(actions);
  },
);
