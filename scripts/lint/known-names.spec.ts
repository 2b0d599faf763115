import { fileURLToPath } from 'node:url';
import angular from 'angular-eslint';
import { Linter } from 'eslint';
import { knownNames } from './known-names.mjs';

/** Its component imports the material modal and no other component of ours that these templates use. */
const file = 'src/tasks/material/orders/serialized-material-modal.component.html';

function complaints(template: string): string[] {
  const config: Linter.Config = {
    files: ['**/*.html'],
    languageOptions: { parser: angular.templateParser },
    plugins: { oxel: { rules: { 'known-names': knownNames } } },
    rules: { 'oxel/known-names': 'error' },
  };
  const filename = fileURLToPath(new URL(`../../${file}`, import.meta.url));
  return new Linter({ cwd: '/' }).verify(template, config, { filename }).map(({ message }) => message);
}

it.each([
  '<oxel-autocomplete match-from="end" [matchFrom]="end" [attr.match-from]="end" (valueChanged)="take()" />',
  '<oxel-amount class="part" slot="end" data-test-id="amount" [id]="id" [hidden]="true" (keydown.enter)="add()" />',
  '<oxel-autocomplete formControlName="name" [formControl]="name" [class.wide]="true" [style.width.px]="9" />',
  '<oxel-material-modal heading="title" [heading]="title" (back)="close()" (window:resize)="fit()" />',
  '<oxel-material-modal>@if (isOn) { <oxel-button bar /> }</oxel-material-modal>',
])('lets %s pass', (template) => {
  expect(complaints(template)).toEqual([]);
});

it.each([
  ['<oxel-autocomplet />', 'There is no <oxel-autocomplet>.'],
  ['<oxel-autocomplete matchFrom="end" />', '<oxel-autocomplete> has no attribute "matchFrom".'],
  ['<oxel-autocomplete [attr.matchFrom]="end" />', '<oxel-autocomplete> has no attr "matchFrom".'],
  ['<oxel-autocomplete [match-from]="end" />', '<oxel-autocomplete> has no property "match-from".'],
  ['<oxel-autocomplete datalist="names" />', '<oxel-autocomplete> has no attribute "datalist".'],
  ['<oxel-amount (amountChange)="take()" />', '<oxel-amount> has no event "amountChange".'],
  ['<oxel-material-modal [title2]="title" />', '<oxel-material-modal> has no property "title2".'],
  ['<oxel-material-modal (closed)="leave()" />', '<oxel-material-modal> has no event "closed".'],
  ['<oxel-button bar />', '<oxel-button> has no attribute "bar".'],
  ['<oxel-virtual-list />', '<oxel-virtual-list> stays empty until VirtualListComponent is imported.'],
])('finds the fault in %s', (template, complaint) => {
  expect(complaints(template)).toEqual([complaint]);
});
