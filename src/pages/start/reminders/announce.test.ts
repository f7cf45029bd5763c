import { Vibration } from 'react-native';
import { reportTo } from '@/core/logging/logger';
import { announce } from './announce';
import type { ReminderData } from './api';

const mockHeard: string[] = [];
let mockVoice = true;
let mockSpeaker = true;
jest.mock('./sounds/reserve.mp3', () => 'reserve', { virtual: true });
jest.mock('./sounds/new_order.mp3', () => 'new_order', { virtual: true });
jest.mock('./sounds/refund.mp3', () => 'refund', { virtual: true });
jest.mock('@/platform/sounds', () => ({
  async playSound(file: string) {
    if (!mockSpeaker) throw new Error('no file');
    mockHeard.push(file);
  },
}));
jest.mock('@/platform/speech', () => ({
  hasVoice: async () => mockVoice,
  speak: (text: string) => void mockHeard.push(text),
}));
const log: string[] = [];
reportTo({ crash: ({ title }) => void log.push(title), line: ({ text }) => void log.push(text.split('：')[0] ?? '') });
const vibrate = jest.spyOn(Vibration, 'vibrate').mockReturnValue(undefined);
beforeEach(() => {
  mockHeard.length = log.length = 0;
  mockVoice = mockSpeaker = true;
  vibrate.mockClear();
});

const settings = {
  reserve_enable: 1,
  online_store_mp_enable: 1,
  new_order_reminder_enable: 1,
  refund_order_reminder_enable: 1,
  reminder_shock_enable: 1,
  new_scan_code_pay_order_enable: 1,
  rider_receives_order_reminder_enable: 1,
  shipping_exception_reminder_enable: 1,
  after_accepted_exception_reminder_enable: 1,
};
const paid = { new_scan_code_pay_order_enable: true, new_scan_code_pay_order_money: '12.5' };
const rider = { rider_receives_order_reminder_enable: true, take_no: '102' };
const lateText = '取餐号102骑手未接单，请及时处理';
test.each<{ name: string; news: ReminderData; switches: Partial<typeof settings>; heard: string[] }>([
  {
    name: 'all that is new',
    news: { ...paid, new_reserve_enable: true },
    switches: {},
    heard: ['扫码买单收款12.5元', 'reserve'],
  },
  {
    name: 'no online orders',
    news: { ...paid, new_reserve_enable: true, refund_enable: true },
    switches: { online_store_mp_enable: 0 },
    heard: ['reserve'],
  },
  {
    name: 'no reservations',
    news: { new_platform_enable: true, new_reserve_enable: true },
    switches: { reserve_enable: 0 },
    heard: ['new_order'],
  },
  { name: 'a payment without its amount', news: { new_scan_code_pay_order_enable: true }, switches: {}, heard: [] },
  {
    name: 'a refund',
    news: { platform_refund_enable: true },
    switches: { new_order_reminder_enable: 0 },
    heard: ['refund'],
  },
  {
    name: 'a rider speaks for the new order',
    news: { ...rider, new_enable: true },
    switches: {},
    heard: ['取餐号102骑手接单成功'],
  },
  {
    name: 'a rider whom nobody wants to hear of',
    news: { ...rider, new_enable: true },
    switches: { rider_receives_order_reminder_enable: 0 },
    heard: ['new_order'],
  },
  {
    name: 'a rider without a number',
    news: { ...rider, take_no: '', new_enable: true },
    switches: {},
    heard: ['new_order'],
  },
  {
    name: 'troubles',
    news: { shipping_exception_reminder_enable: true, after_accepted_exception_reminder_enable: true, take_no: '102' },
    switches: {},
    heard: [lateText, lateText],
  },
])('$name', async ({ news, switches, heard }) => {
  await announce(news, { ...settings, ...switches });
  expect(mockHeard).toEqual(heard);
  expect(vibrate).toHaveBeenCalledTimes(heard.length);
});

test('a new order is heard on phones without a voice, and when its sound is missing', async () => {
  mockVoice = false;
  await announce({ ...rider, new_enable: true }, settings);
  expect(mockHeard).toEqual(['new_order']);
  mockVoice = true;
  mockSpeaker = false;
  mockHeard.length = 0;
  await announce({ new_enable: true }, { ...settings, reminder_shock_enable: 0 });
  await new Promise(process.nextTick);
  await new Promise(process.nextTick);
  expect(mockHeard).toEqual(['小程序订单']);
  expect(log).toContain('new_order.mp3文件载入失败');
});
