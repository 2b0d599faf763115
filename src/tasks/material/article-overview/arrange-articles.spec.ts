import type { ConditionNode } from '../../../state/oxel/definitions/condition-node';
import type { ArticleRow } from '../articles/article-row';
import { arrangeArticles } from './arrange-articles';

const isSet = (e: string, p: string) =>
  ({ _type: 'TRUTHY_CHECK', v: { _type: 'PROPERTY_VALUE', e, p } }) as ConditionNode;
const filterBy = isSet('PurchasePackage', 'NR');

const row = (NR: number, name: string, type?: string, fields = {}): ArticleRow => ({
  PurchasePackage: { NR, ...fields },
  PurchaseArticle: { NR, Name: name },
  ...(type !== undefined && { ArticleType: { NR: 1, Name: type } }),
});
const rows = [
  row(1, 'Water', 'b'),
  row(2, 'Milk', 'A'),
  row(3, 'Soap', ''),
  row(4, 'New'),
  row(5, 'Ale', 'b'),
];

const arrange = (config: object) => arrangeArticles(rows, { filterBy, ...config }, 'Other');
const titles = (config: object) =>
  arrange(config).groups?.map(({ title, articleIds }) => `${title} ${articleIds}`);

it.each<[string, object, string[] | undefined]>([
  ['nothing', {}, undefined],
  ['a field', { groupBy: 'ArticleType.Name' }, ['A 2', 'b 1,5', 'Other 3,4']],
  [
    'a field, the rest first',
    { groupBy: 'ArticleType.Name', showDefaultGroupFirst: true },
    ['Other 3,4', 'A 2', 'b 1,5'],
  ],
  [
    'conditions',
    {
      listGroups: [
        { label: 'Typed', condition: isSet('ArticleType', 'Name') },
        { label: 'Nobody', condition: isSet('PurchasePackage', 'ReturnsReason') },
        { condition: isSet('PurchaseArticle', 'Name') },
      ],
    },
    ['Typed 1,2,5', 'Other 1,2,3,4,5'],
  ],
])('groups by %s', (_, config, groups) => expect(titles(config)).toEqual(groups));

it.each<[object, number[]]>([
  [{}, [1, 2, 3, 4, 5]],
  [{ sortBy: 'PurchaseArticle.Name' }, [5, 2, 4, 3, 1]],
  [{ sortBy: 'PurchaseArticle.Name.DESC' }, [1, 3, 4, 2, 5]],
  [{ filterBy: isSet('ArticleType', 'Name') }, [1, 2, 5]],
])('lists with %j', (config, numbers) => {
  expect(arrange(config).articles.map(({ PurchasePackage }) => PurchasePackage.NR)).toEqual(numbers);
});

it('locks what the workflow locks', () => {
  const { articles } = arrange({ itemReadonly: isSet('ArticleType', 'Name') });
  expect(articles.map(({ readOnly }) => readOnly)).toEqual([true, true, false, false, true]);
});

it.each([
  [{ groupBy: 'ArticleType' }, 'Invalid group string parameter. Value has to match pattern "entity.field".'],
  [{ groupBy: 'Foo.Name' }, 'Invalid value Foo for entity.'],
  [{ listGroups: [{ label: 'A' }] }, 'ListGroup should have a condition. Condition for A is NULL.'],
  [{ filterBy: undefined }, 'Invalid AST.'],
])('refuses %j', (config, message) => expect(() => arrange(config)).toThrow(message));
