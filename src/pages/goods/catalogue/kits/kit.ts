import type { CatalogKitGroup } from '../kitGroups';

/** Whose kit it is: a store's own has its own rights and is made of what that store sells. */
export interface KitPlace {
  isLocationKit?: boolean;
  location_id?: string;
  /** Whose draft the page keeps: the number of the kit. */
  product?: string;
  /** No kit, but the dishes of an offer: whoever writes the product writes them, too. */
  dishes?: boolean;
}
/** What the page of the groups writes. */
export interface WrittenKit extends KitPlace {
  groups: readonly CatalogKitGroup[];
}
