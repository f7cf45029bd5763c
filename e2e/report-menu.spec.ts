import { expect, test } from '@playwright/test';
import { faultsOf } from './hands';
import { signIn, type Who } from './people';

const REPORTS = [
  ['营业概览', 'businessVerview'],
  ['营业统计', 'businessAnalysis'],
  ['经营日报', 'branchReport'],
  ['渠道营业统计', 'channelBusinessStatistics'],
  ['三方平台订单分析', 'omsOrderAnalysis'],
  ['客户订单分析', 'customerOrderAnalysis'],
  ['客户分析', 'customAnalysis'],
  ['实时桌台', 'realTimeTableStatistics'],
  ['餐区/台位营业统计', 'tableBusinessStatistics'],
  ['餐/时段营业统计', 'sessionBusinessStatistics'],
  ['收款统计', 'reconciliation'],
  ['交班统计', 'handoverStatistics'],
  ['收银员统计', 'cashierStatistics'],
  ['商品成本毛利', 'productCostGross'],
  ['敏感操作统计', 'sensitiveOperationStatistics'],
  ['会员储值报表', 'depositReportAnalysis'],
  ['支付流水', 'paymentFlow'],
  ['到货率分析', 'veskoArrivalRateAnalysis'],
  ['配送分析', 'deliveryAnalysis'],
  ['物品库存查询', 'stockQueryAnalysis'],
  ['出入库明细', 'stockInOutAnalysis'],
  ['库存变动统计', 'stockChangeAnalysis'],
  ['配送跟踪', 'transferTrack'],
] as const;
for (const [who, withheld] of [
  ['headquarters', []],
  ['manager', []],
  ['distribution', ['到货率分析', '配送分析']], // may see them, but works for no partner
  ['clerk', REPORTS.map(([title]) => title)],
] as [Who, string[]][])
  test(`the reports of ${who} open, and no other ones`, async ({ page }) => {
    const crashes = faultsOf(page);
    await signIn(page, who);
    await page.getByRole('tab', { name: '报表' }).click();
    for (const [title, route] of REPORTS) {
      const entry = page.getByRole('button', { name: title, exact: true });
      if (withheld.includes(title)) {
        await expect(entry).toHaveCount(0);
        continue;
      }
      await entry.click();
      await expect(page).toHaveURL(new RegExp(`/${route}`));
      await expect(page.getByRole('heading', { level: 1 }).last()).toBeVisible();
      await expect(page.getByText(/没有相关权限|加载失败/)).toHaveCount(0);
      await page.goBack();
    }
    for (const [, route] of who === 'clerk' ? REPORTS : []) {
      await page.goto(`/${route}`);
      await expect(page.getByText('没有相关权限').first()).toBeVisible();
    }
    expect(crashes).toEqual([]);
  });
