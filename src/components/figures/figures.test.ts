import { aesEncrypt } from '@/components/captcha/aes';
import {
  moneyFormatter as money,
  moneyFormatterOperator as moneyOf,
  numberToLocaleString as local,
  priceQuantityFormatter as quantity,
  priceQuantityFormatterOperator as quantityOf,
} from './numberHandler';

test.each([
  [money(1.005), '1.01'],
  [money('-0.5', true), '-0.50'],
  [money('999.995', true), '1,000.00'],
  [money('12'), '12'],
  [money(''), '0'],
  [money('***'), '***'],
  [quantity('12.50'), '12.5'],
  [quantity('0.123456789'), '0.12345679'],
  [quantity(1234.5, true), '1,234.5'],
  [quantity(1234, true), '1,234'],
  [quantity('999999999999.99999999', true), '999,999,999,999.99999999'],
  [quantityOf(0.1, 0.2), '0.3'],
  [quantityOf(1, 3, 'divide'), '0.33333333'],
  [quantityOf(5, 3, 'minus' as never), '8'],
  [moneyOf(10, 0, 'divide'), '10'],
  [local('1234567.891', 1), '1,234,567.9'],
  // The answer of another implementation of the cipher.
  [aesEncrypt('{"x":120,"y":5}', 'XwKsGlMcdPMEhR1B'), 'o9xC8oniEuMVGnvf78FMzw=='],
])('%s = %s', (shown, wanted) => expect(shown).toBe(wanted));
