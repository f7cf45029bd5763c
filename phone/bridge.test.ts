import { openApp, scenario, signIn } from './user';

test('a store orders from its centre over the bridge, in a new window of an app that goes on', async () => {
  await signIn('13800000003', '鲜禾里·文三路旗舰店');
  const oldApp = openApp();
  await oldApp.press('Me', 'tab');
  await oldApp.press('Sign out');
  await oldApp.find('Cancel');
  oldApp.screen.unmount(); // as Android does when somebody swipes it away, or changes the system's language
  const app = openApp();
  await app.find('Apps', 'tab');
  expect(app.screen.queryAllByRole('button', { name: 'Cancel' })).toEqual([]);
  app.open('veskoBranchReplenishment');
  await app.press('Create');
  await app.press('More 小白菜');
  await app.press('OK');
  await scenario({ bridgePayment: 'waits' });
  await app.press('Approve');
  await app.press('OK');
  await app.see(/Waiting for the payment/);
  await scenario({ bridgePayment: null });
  await app.see('Approved');
  await app.kill();
});
