// Brands of items. The services call them vendors.
import { api } from '@/core/server/http';
import { serverCorePath } from '@/core/server/paths';

export interface Brand {
  id: string;
  name: string;
  vendor_code?: string;
}
export const getBrandList = api.get<{ offset: number; limit: number; query_name?: string }, Brand[]>(
  `${serverCorePath}/vendor.json`,
);
export const addBrand = api.post<Omit<Brand, 'id'>, unknown>(`${serverCorePath}/vendor.json`);
export const updateBrand = api.put<Brand, unknown>(`${serverCorePath}/vendor.json`);
export const getBrandDetail = api.get<{ id: string }, Brand>(`${serverCorePath}/vendor/{id}.json`);
export const deleteBrand = api.delete<{ id: string }, unknown>(`${serverCorePath}/vendor/{id}.json`);
