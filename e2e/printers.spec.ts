// The printers of a phone. Builds for developers have emulated ones, which show their paper.
import { expect, type Page, test } from '@playwright/test';
import { agree, button, toAddress } from './actions';
import { addPrinter, paper, printersAre } from './emulatedPrinters';
import { signIn } from './people';

const card = (page: Page, name: string) => button(page, name);

test('a printer is added, prints its test page and is there again after a start @main', async ({ page }) => {
  await signIn(page, 'manager');
  await addPrinter(page, '58 mm 小票', '小票');
  await card(page, '58 mm 小票').click();
  await button(page, '打印测试页').click();
  await button(page, '返回').click();

  await button(page, '添加打印机').click();
  await page.getByRole('radio', { name: '模拟打印机' }).click();
  await expect(button(page, '58 mm 小票').last()).toBeDisabled();
  await button(page, '标签 TSPL').click();
  await expect(button(page, '打印测试页')).toBeDisabled();
  await button(page, /打印用途/).click();
  await page.getByRole('radio', { name: '价签' }).click();
  await page.getByRole('textbox', { name: '名称' }).fill('58 mm 小票');
  await button(page, '保存').click();
  await expect(page.getByText('打印机名称已存在')).toBeVisible();
  await page.getByRole('textbox', { name: '名称' }).fill('货架');
  await button(page, '打印测试页').click();
  await button(page, '保存').click();
  await expect(card(page, '货架')).toContainText('已连接');
  await button(page, '断开').first().click();
  await expect(card(page, '58 mm 小票')).toContainText('未连接');
  await expect(await paper(page, /朔汀餐饮-非台位/)).toBeVisible();
  await expect(await paper(page, '朔汀零售')).toBeVisible();

  await page.goto('/hardwareList');
  await expect(card(page, '58 mm 小票')).toContainText('未连接');
  await expect(card(page, '货架')).toContainText('已连接');
});

test('a printer that is off is never said to be linked, and can be deleted', async ({ page }) => {
  await signIn(page, 'manager');
  await addPrinter(page, '80 mm 小票', '小票');
  await printersAre(page, '关机');
  await toAddress(page, '/hardwareList');
  await card(page, '80 mm 小票').click();
  await button(page, '打印测试页').click();
  await button(page, '返回').click(); // nobody has to wait for it
  await expect(card(page, '80 mm 小票')).toContainText('连接中');
  await expect(page.getByText('80 mm 小票：打印机连接失败')).toBeVisible();
  await card(page, '80 mm 小票').click();
  await expect(page.getByText('未连接').last()).toBeVisible();
  await button(page, '删除').click();
  await agree(page, '删除');
  await expect(page.getByText('暂无打印机')).toBeVisible();
});

test("a browser's own Bluetooth: chosen in its dialog, asked for again after a reload, not deleted while linked", async ({
  page,
}) => {
  await page.addInitScript(() => {
    const counts = Object.assign(window, { asked: 0, bytes: 0 });
    const writeValueWithResponse = async (bytes: Uint8Array) => void (counts.bytes += bytes.length);
    const characteristic = { properties: { write: true }, writeValueWithResponse };
    const server = { getPrimaryServices: async () => [{ getCharacteristics: async () => [characteristic] }] };
    const gatt = { connect: async () => server, disconnect: () => undefined };
    const requestDevice = async () => {
      counts.asked += 1;
      return { id: `${Math.random()}`, name: 'GP-5890', gatt }; // another one after each start
    };
    Object.defineProperty(navigator, 'bluetooth', { value: { requestDevice } });
  });
  const readCounts = () =>
    page.evaluate(() => {
      const { asked, bytes } = window as unknown as { asked: number; bytes: number };
      return { asked, prints: bytes > 0 };
    });
  await signIn(page, 'manager', '/hardwareList');
  await button(page, '添加打印机').click();
  await page.getByRole('radio', { name: '低功耗蓝牙' }).click();
  await button(page, /打印用途/).click();
  await page.getByRole('radio', { name: '小票' }).click();
  await button(page, '保存').click();
  await expect(card(page, 'GP-5890')).toContainText('已连接');
  expect(await readCounts()).toEqual({ asked: 1, prints: false });
  await page.reload();
  await card(page, 'GP-5890').click();
  await button(page, '打印测试页').click();
  await expect.poll(readCounts).toEqual({ asked: 1, prints: true });
  await expect(page.getByText('打印中')).toBeHidden();
  await button(page, '删除').click();
  await expect(page.getByText('请先断开再删除')).toBeVisible();
  await button(page, '返回').click();
  await button(page, '断开').click();
  await card(page, 'GP-5890').click();
  await button(page, '删除').click();
  await agree(page, '删除');
  await expect(page.getByText('暂无打印机')).toBeVisible();
});
