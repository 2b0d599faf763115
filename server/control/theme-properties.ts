import theme from '../../theme/theme.json' with { type: 'json' };

/** The values of the look that the control page draws with, as custom properties. */
export function themeProperties(): string {
  const colours = Object.entries(theme.colors).flatMap(([name, { base, shade, tint }]) => [
    [`--${name}`, base],
    [`--${name}-shade`, shade],
    [`--${name}-tint`, tint],
  ]);
  const surfaces = Object.entries(theme.surfaces).map(([name, value]) => [`--${name}`, value]);
  const radii = Object.entries(theme.radii).map(([name, value]) => [`--radius-${name}`, `${value}px`]);
  const lines = [...colours, ...surfaces, ...radii, ['--family', theme.type.family]];
  return `:root {\n${lines.map(([name, value]) => `  ${name}: ${value};\n`).join('')}}\n`;
}
