// What a store offers in its channels, and which stores have a product.
const channels = () => import('./channels/screens');
const allocation = () => import('./allocation/screens');
export const storeProductRoutes = {
  locationProduct: () => channels().then((all) => all.LocationProduct),
  locationProductSearch: () => channels().then((all) => all.LocationProductSearch),
  productDetail: () => channels().then((all) => all.ProductDetail),
  productSpecification: () => channels().then((all) => all.ProductSpecification),
  productAllocation: () => allocation().then((all) => all.ProductAllocation),
  productBatchAllocation: () => allocation().then((all) => all.ProductBatchAllocation),
} as const;
export type StoreProductRoutes = typeof storeProductRoutes;
