import { inject, Injectable } from '@angular/core';
import { Store } from '@ngxs/store';
import { recordsWith } from '../../core/entities/relations/record-index';
import { selectEntitiesMap, selectTranslatedEntityList } from './entities.selectors';

/** Finds the server's own texts in the user's language. */
@Injectable({ providedIn: 'root' })
export class EntityTranslationService {
  private readonly store = inject(Store);

  /** The label of the record whose field holds exactly this value, or else the value itself. */
  translateByEntityName(value: unknown, entityName: string, fieldName: string): unknown {
    const records = this.store.selectSnapshot(selectTranslatedEntityList(entityName));
    const record = records.find((candidate) => candidate[fieldName] === value);
    return record && 'localizedLabel' in record ? record['localizedLabel'] : value;
  }

  /** The text of a key; empty for a key without text and for one with several. */
  getTranslation(key: string): string {
    const keys = this.store.selectSnapshot(selectEntitiesMap('TranslationKey'));
    const translations = this.store.selectSnapshot(selectEntitiesMap('Translation'));
    const texts = recordsWith(keys, 'Id', key).flatMap(({ record }) =>
      recordsWith(translations, 'TextNr', record['NR']),
    );
    return texts.length === 1 ? String(texts[0].record['Text'] ?? '') : '';
  }
}
