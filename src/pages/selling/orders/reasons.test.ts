import { setLanguage } from '@/core/texts';
import { reasonText } from './reasons';

test('a reason that somebody chose in another language is shown in that of the user; what customers write stays', () => {
  expect(['Poor quality', '多买、错买', '封口松了'].map(reasonText)).toEqual(['质量问题', '多买、错买', '封口松了']);
  setLanguage('en');
  expect(['商品质量问题', 'Not shipped', '封口松了'].map(reasonText)).toEqual([
    'Product faulty',
    'Not shipped',
    '封口松了',
  ]);
  setLanguage('zh');
});
