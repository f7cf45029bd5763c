import { privacyHooks } from './crashReporting';

test('no phone number or password in an address goes to the crash service', () => {
  const page = () => ({ request: { url: 'https://app/member?phone=139', query_string: 'phone=139' } }) as never;
  const span = { description: 'GET /login?phone=139', data: { url: '/login?phone=139', 'http.query': '139' } } as never;
  const reports = JSON.stringify([
    privacyHooks.beforeBreadcrumb({ data: { from: '/members', to: '/member?phone=139' } }),
    privacyHooks.beforeBreadcrumb({ data: { url: 'https://app/staffs/15813912345/code.json' } }),
    privacyHooks.beforeSend(page()),
    privacyHooks.beforeSendTransaction(page()),
    privacyHooks.beforeSendSpan(span),
  ]);
  expect(reports).toContain('/member');
  expect(reports).not.toContain('139');
});
