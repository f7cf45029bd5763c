import { type Hands, openApp, sent, signIn, silence } from './hands';

let app: Hands;
beforeAll(() => signIn('13800000003', '鲜禾里·文三路旗舰店'), 180_000);
beforeEach(async () => {
  app = openApp();
  await app.press('Apps', 'tab');
});
afterEach(() => app.kill());

test('money is on its way when the phone ends the app: the next start asks what became of it', async () => {
  await app.press('Order for customer');
  await app.press('现制饮品', 'tab');
  await app.press('Options 现磨拿铁');
  for (const choice of ['大杯', '热', '少糖']) await app.press(choice, 'radio');
  await app.press('Remark');
  await app.type('Remark', '打包');
  await app.press('OK');
  await app.press('Add to cart');
  await app.type('Search by name, code or barcode', '菠菜');
  await app.press('More 菠菜');
  await app.type('菠菜', '3');
  await app.press('Select a customer');
  await app.type('Select a customer', '13900000004');
  await app.press('Search');
  await app.press('Next');
  await app.type('Order remark', '快一点');
  await app.press('Check out');
  await app.press('Take payment');
  await app.type('Cash payment', '100');
  silence(/submit\.json/);
  await app.press('Take payment');
  await app.isSent(/submit\.json/);
  await app.kill();
  silence();

  app = openApp();
  await app.press('Apps', 'tab');
  await app.press('Order for customer');
  await app.see(/An earlier payment of/);
  await app.press('Got it');
  await app.find('More 菠菜'); // the next sale
  expect(sent.filter((one) => /submit\.json/.test(one))).toHaveLength(1);
}, 180_000);

test('a table: opened, ordered, paid', async () => {
  app.open('overBookingMain');
  await app.press(/^A02/);
  await app.type('Guests', '2');
  await app.press('OK');
  await app.type('Search by name, code or barcode', '小白菜');
  await app.press('More 小白菜');
  await app.kill();
  app = openApp();
  await app.find('Apps', 'tab');
  app.open('overBookingMain');
  await app.press('Not sent');
  await app.press('Not sent');
  await app.press('Add dishes');
  await app.press('Less 小白菜');
  await app.press('More 小白菜');
  await app.type('小白菜', '2');
  await app.press('Next');
  await app.press(/^小白菜/);
  await app.press('On hold', 'switch');
  await app.type('Remark on the dish', '不要葱');
  await app.press('OK');
  const orders = /POST .*table_orders.buy_from_front_cart/;
  silence(orders);
  await app.press('Send order');
  await app.isSent(orders);
  await app.kill(); // the kitchen has them, the phone doesn't know
  silence();
  app = openApp();
  await app.find('Apps', 'tab');
  app.open('overBookingMain');
  await app.press('Not sent');
  await app.press('Not sent');
  await app.press('Add dishes');
  await app.press('Next');
  await app.press('Send order');
  await app.press('Bill');
  expect(sent.filter((one) => orders.test(one))).toHaveLength(1);
  await app.press('More actions 小白菜');
  await app.press('Return dish', 'radio');
  await app.type('Quantity', '1');
  await app.press(/^Reason/);
  await app.press('点错了', 'radio');
  await app.press('Return dish');
  await app.press('Check out');
  await app.press('Pay now');
  await app.type('Type the code', '134567890123456789');
  await app.press('OK');
  await app.see('Paid');
}, 180_000);

test('a reservation, and what its guests will eat', async () => {
  await app.press('Reservations');
  await app.press('Next month');
  await app.press(/-05$/);
  await app.press('New reservation');
  await app.type(/^\*?Guest$/, '周先生');
  await app.type(/^\*?Phone$/, '13805718888');
  await app.press(/^Table/);
  await app.press(/^A02/);
  await app.press('OK');
  await app.press('Order dishes');
  await app.type('Search by name, code or barcode', '小白菜');
  await app.press('More 小白菜');
  await app.press('Back');
  await app.press('Cancel');
  await app.press('Next');
  await app.press('Save');
  await app.press(/^周先生/);
  await app.see('小白菜');
  await app.press('Cancel reservation');
  await app.press('Cancel it');
  await app.see('Cancelled');
}, 180_000);

test('an amount without goods is paid', async () => {
  await app.press('Order for customer');
  await app.press('Take an amount');
  for (const key of ['2', '0', '.', '5']) await app.press(key);
  await app.press('OK');
  await app.press('Cash', 'radio');
  await app.press('Take payment');
  await app.see('Paid');
}, 180_000);

test('money is put on a card when the phone ends the app: it is taken once', async () => {
  const pay = /asset_deposit\/pay/;
  const toCard = async () => {
    await app.press('Order for customer');
    await app.press('Select a customer');
    await app.type('Select a customer', '8103');
    await app.press('Search');
    await app.press(/Details/);
    await app.press('Top up');
  };
  await toCard();
  await app.type('Amount', '350');
  await app.press('Cash', 'radio');
  silence(pay);
  await app.press('Take payment');
  await app.isSent(pay);
  await app.kill();
  silence();
  app = openApp();
  await app.press('Apps', 'tab');
  await toCard();
  await app.see('No answer about the payment');
  await app.press(/￥100/, 'radio');
  await app.press('Take payment');
  await app.see(/An earlier payment of ￥350.00 has arrived/);
  await app.press('Got it');
  expect(sent.filter((one) => pay.test(one))).toHaveLength(1);
}, 180_000);

test('dishes move to another table', async () => {
  app.open('overBookingMain');
  await app.press(/^A03/);
  await app.type('Guests', '2');
  await app.press('OK');
  await app.type('Search by name, code or barcode', '小白菜');
  await app.press('More 小白菜');
  await app.press('Next');
  await app.press('Send order');
  await app.press('Bill');
  await app.press('More actions');
  await app.press('Move dishes', 'menuitem');
  await app.press('小白菜', 'checkbox');
  await app.press('Choose a table');
  await app.press(/^A05/);
  await app.press('OK');
  await app.see('Moved');
  await app.see('4 guests');
}, 180_000);
