// The branches of the bridge: each open store has one, the headquarters has none.
import { getAllBranches, getIxoBranchByLocationId, type VeskoBranch } from '../src/core/api/vesko';
import { on, pageOf, textOf } from './core/answer';
import { locations } from './seed/chain';

interface Branch extends VeskoBranch {
  location: string;
}
const branches = locations
  .filter(({ headquarters, close_is }) => !headquarters && !close_is)
  .map(({ id, name, code, distribution_center_is }, at): Branch => ({
    location: id,
    branch_num: String(at + 1),
    branch_name: name,
    branch_code: code,
    branch_rdc: distribution_center_is,
  }));
const told = ({ branch_num, branch_name, branch_code, branch_rdc }: Branch): VeskoBranch => ({
  branch_num,
  branch_name,
  branch_code,
  branch_rdc,
});
export const branchNumbered = (num: string): Branch | undefined => branches.find((one) => one.branch_num === num);

on(getAllBranches, (query) => pageOf(query, branches.map(told), ({ branch_name }) => branch_name));
on(getIxoBranchByLocationId, ({ location_id, query_center_is }) => {
  const own = branches.find(({ location }) => location === location_id);
  if (!own) return null;
  const centre = branches.find(({ branch_rdc }) => branch_rdc);
  return { ...told(own), ...(textOf(query_center_is) === 'true' && { center_branch: centre && told(centre) }) };
});
