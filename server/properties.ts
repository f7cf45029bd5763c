// The library of methods and add-ons.
import {
  addProperties,
  batchDeleteProperties,
  deleteProperties,
  readAllProperties,
  readProperties,
  updateProperties,
} from '../src/pages/catalogue/api';
import type { CateringProperty, CateringPropertyValue } from '../src/pages/catalogue/properties';
import { listOf, on, pageOf, refuse, textOf } from './core/answer';
import { allProducts, keepProduct } from './core/products';
import { records } from './core/world';
import { seededProperties } from './seed/products';

type Kept = CateringProperty & { id: string; position: number };
const library = records(() => ({
  made: 0,
  all: new Map(seededProperties.map((one): [string, Kept] => [one.id, one])),
}));
export const propertyOf = (id: string): Kept | undefined => library().all.get(id);
const found = (id: unknown): Kept => propertyOf(textOf(id)) ?? refuse('属性不存在，可能已被删除');
on(readAllProperties, (query) =>
  pageOf(
    { ...query, search: query.query_name },
    [...library().all.values()]
      .filter(({ property_type }) => listOf(query.property_type_list).includes(property_type))
      .toSorted((a, b) => a.position - b.position),
    ({ name }) => name,
  ),
);
on(readProperties, ({ id }) => found(id));
/** New values get the next numbers; a number is never given twice. */
function keep(sent: Partial<CateringProperty>, id: string): void {
  const was = propertyOf(id);
  const name = textOf(sent.name).trim() || refuse('请输入属性名称');
  if (
    [...library().all.values()].some(
      (one) => one.id !== id && one.name === name && one.property_type === sent.property_type,
    )
  )
    refuse('属性名称已存在');
  let last = Math.max(0, ...(was?.property_value_list ?? []).map((value) => value.property_value_num ?? 0));
  const property_value_list = (sent.property_value_list ?? []).map((value): CateringPropertyValue => ({
    ...value,
    property_value_num: value.property_value_num ?? (last += 1),
  }));
  if (!property_value_list.length) refuse('请至少添加一个属性值');
  const position = was?.position ?? library().all.size;
  const {
    property_value_save_list: _,
    property_value_update_list: _u,
    property_value_delete_num_list: _d,
    ...fields
  } = sent as Record<string, unknown>;
  library().all.set(id, {
    ...was,
    ...(fields as unknown as CateringProperty),
    id,
    name,
    position,
    property_value_list,
  });
}
on(addProperties, (sent) => keep(sent as Partial<CateringProperty>, `pr${(library().made += 1)}`));
on(updateProperties, ({ id, ...sent }) => keep(sent as Partial<CateringProperty>, found(id).id));
function remove(id: string): void {
  found(id);
  library().all.delete(id);
  for (const product of allProducts()) {
    const links = product.product_property_connect_list ?? [];
    if (links.some(({ property_id }) => property_id === id))
      keepProduct({ ...product, product_property_connect_list: links.filter(({ property_id }) => property_id !== id) });
  }
}
on(deleteProperties, ({ id }) => remove(id));
on(batchDeleteProperties, ({ id_list }) => listOf(id_list).forEach(remove));
