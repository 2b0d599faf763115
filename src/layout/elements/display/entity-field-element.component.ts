/*
 * Shows one field of the records that the context holds for an entity, joined by commas when there
 * are several. The values take two steps: a followed stream picks them from the records and makes
 * empty ones an empty string, then the computed text drops these and formats the rest. A link is
 * built from the value as it is stored, not from the formatted text, and is wrapped around the
 * text when there is a target.
 */
import { ChangeDetectionStrategy, Component, computed, CUSTOM_ELEMENTS_SCHEMA, inject } from '@angular/core';
import { combineLatest, map } from 'rxjs';
import { FormatService } from '../../../expressions/services/format.service';
import { LocalizationService } from '../../../platform/localisation/localization.service';
import { AppSettingsService } from '../../../platform/settings/app-settings.service';
import { EntityDefinitionsService } from '../../../state/entities/entity-definitions.service';
import { EntityDataService } from '../../../sync/data/entity-data.service';
import { isEmptyValue } from '../../model/field-values';
import { DisplayElementComponent, type DisplayElementConfig } from './display-element.component';
import { DisplayItemComponent } from './display-item.component';
import { linkTarget } from './link-target';

interface EntityFieldConfig extends DisplayElementConfig {
  readonly entity: string;
  readonly field: string;
  readonly link?: boolean;
  /**
   * Keeps the row with its label when there is no text; the template then writes a blank in its
   * place.
   */
  readonly showIfEmpty?: boolean;
}

/** What a field of the place's records holds. */
@Component({
  selector: 'oxel-entity-field-element',
  imports: [DisplayItemComponent],
  template: `
    @if ((text() || config().showIfEmpty) && !isHidden()) {
      <oxel-display-item [elementTemplate]="elementTemplate()" [context]="context()" [label]="label()">
        @if (target(); as target) {
          <a [href]="target" [attr.target]="target.startsWith('http') ? '_blank' : null" rel="noopener">
            <oxel-text
              color="primary"
              [textContent]="text()"
              [textType]="textType()"
              [condensed]="condensed()"
            />
          </a>
        } @else {
          <oxel-text
            [textContent]="text() || ' '"
            [textType]="textType()"
            [color]="color()"
            [condensed]="condensed()"
          />
        }
      </oxel-display-item>
    }
  `,
  styles: `
    /* A line of text is too low for a finger: the link takes the space between the rows along. */
    a {
      display: block;
      margin-block: -12px;
      padding-block: 12px;
    }
  `,
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EntityFieldElementComponent extends DisplayElementComponent<EntityFieldConfig> {
  private readonly entityData = inject(EntityDataService);
  private readonly definitions = inject(EntityDefinitionsService);
  private readonly formatter = inject(FormatService);
  private readonly settings = inject(AppSettingsService);
  private readonly localization = inject(LocalizationService);

  /** The unit of distances and the language change how the same values are written. */
  private readonly values = this.follow(() =>
    combineLatest([
      this.entityData.selectEntitiesByContext(this.context(), this.config().entity),
      this.settings.selectDistanceUnit,
      this.localization.translationChanged,
    ]).pipe(map(([records]) => records.map((record) => shownValue(record[this.config().field])))),
  );

  /**
   * Nothing in this function names the unit of distances or the language. The new array that
   * values receives when one of them changes is what makes it run again.
   */
  protected readonly text = computed(() => {
    const { entity, field } = this.config();
    const values = (this.values() ?? []).filter((value) => value !== '');
    return values.map((value) => this.formatter.format(value, entity, field)).join(', ');
  });

  protected readonly target = computed(() => {
    const { entity, field, link } = this.config();
    const values = this.values() ?? [];
    // Empty values are counted too: of two records with only one phone number between them there
    // is no link, since a link leads to one place and the row stands for several records.
    if (!link || values.length !== 1) return null;
    // A field without a definition has no type and so no target. An empty value gives null as
    // well, and the template falls back to the plain text.
    return linkTarget(values[0], this.definitions.getField(entity, field)?.type);
  });
}

/**
 * One mark for whatever isEmptyValue takes for empty, so that text can filter with a single
 * comparison and linkTarget finds nothing to lead to.
 */
function shownValue(value: unknown): unknown {
  return isEmptyValue(value) ? '' : value;
}
