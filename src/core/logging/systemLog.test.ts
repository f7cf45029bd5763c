import { store } from '../store';
import { changeChainLocation } from '../store/chain';
import { login, nobody } from '../store/user';
import { systemLog } from './systemLog';

const data = { operate_cmd: '查看', operate_content: '', operate_func: '首页' };
const posted: Record<string, unknown>[] = [];
const chainLocation = store.getState().chain.location;
beforeAll(() => {
  globalThis.fetch = jest.fn(async (_: string, { body }: { body: string }) => {
    posted.push(JSON.parse(body) as Record<string, unknown>);
    return { status: 200, text: async () => '' };
  }) as never;
  jest.spyOn(Date, 'now').mockReturnValue(10_000);
});
test('the log tells who did it, where, and for how long', () => {
  const userDetails = { id: '1', username: 'u', full_name: '张三', phone: '' };
  const branch = { id: '100', name: '城西', location_zone_id: '100' };
  store.dispatch(login({ ...nobody, userDetails, staff: { staff_id: '501' }, location_id: '201', branch }));
  systemLog({ data, startOperateConsumeTime: 8766 });
  store.dispatch(changeChainLocation({ ...chainLocation, isLocationZone: true }));
  systemLog({ data: { ...data, operate_consume_time: '3' }, startOperateConsumeTime: 10_000 });
  systemLog({ data, startOperateConsumeTime: 10_000 }, { location_id: '9', location_zone_id: null });
  const who = { operator: '张三', operator_id: '501', location_zone_id: '100' };
  expect(posted).toEqual([
    { ...data, ...who, operate_consume_time: '1.234', location_id: '201' },
    { ...data, ...who, operate_consume_time: '3' },
    { ...data, ...who, operate_consume_time: '0', location_id: '9' },
  ]);
});
