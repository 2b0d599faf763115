/**
 * Codes 0 to 10 that tell which kind of record or place is meant in material data, with 0 for
 * none.
 */
export enum EnumMaterialTableType {
  enummaterialtabletype_none = 0,
  enummaterialtabletype_engineer = 1,
  enummaterialtabletype_customer = 2,
  enummaterialtabletype_store = 3,
  enummaterialtabletype_depot = 4,
  enummaterialtabletype_materialmaster = 5,
  enummaterialtabletype_materialgroup = 6,
  enummaterialtabletype_task = 7,
  enummaterialtabletype_order = 8,
  enummaterialtabletype_posting = 9,
  enummaterialtabletype_user = 10,
}
