import { entityTable } from '../entity-table';
import { int } from '../field-kinds';

/** The parent of an article type. */
export const ArticleTypeHierarchyTable = entityTable({
  idField: 'NR',
  lookupFields: {
    ArticleType_Nr: { entity: 'ArticleType', lookupProp: 'NR' },
    ParentArticleType_Nr: { entity: 'ArticleType', lookupProp: 'NR' },
  },
  fields: {
    NR: int,
    ArticleType_Nr: int,
    ParentArticleType_Nr: int,
  },
});
