import type { Amount, Decimal } from '@/core/numbers';
import type { ApiResult, CallError } from '@/core/server/http';

/** How a feature talks to its server about the bills that a till takes money for. */
export interface BillService<B> {
  /** For tills in which one bill follows another. */
  idOf?(bill: B): string;
  amountDue(bill: B): Amount;
  /** The file that keeps an unconfirmed payment, also when the app is closed. */
  draftFile(bill: B): string;
  /** What is kept there; absent: the bill itself. */
  draftOf?(bill: B): object;
  /** The answer is the whole bill as it is now: its amount may have changed. */
  setMethod(bill: B, method: string): Promise<ApiResult<B>>;
  /** The method that takes over when the bill no longer allows the chosen one. */
  fallbackMethod?(bill: B, method: string): string | undefined;
  /** Charges the customer. Each attempt has a `paymentId` of its own. */
  pay(bill: B, paymentId: string, details: PaymentDetails): Promise<ApiResult<unknown>>;
  readStatus(bill: B): Promise<ApiResult<BillStatus>>;
  /**
   * For bills of which colleagues can take the money, too. Called after a refusal: gives the payment that has closed the
   * bill, or undefined while the bill is unpaid.
   */
  findOtherPayment?(bill: B): Promise<string | undefined>;
  /**
   * The cashier believed a customer who said that nothing was charged, but the money may still arrive. Keeps the bill, so
   * that the money is looked for even after the app was closed. Returns a function that removes the bill again.
   * Absent: nobody looks for late money, since it would look like what was paid instead. For example, a card's records
   * show a deposit of 100, whichever attempt has brought it.
   */
  rememberLatePayment?(bill: B): () => void;
  /** Whether the refusal means that the amount has changed. Absent: any refusal may. */
  meansNewAmount?(refusal: CallError): boolean;
}
export interface BillStatus {
  isPaid: boolean;
  /** The payment that has closed the bill, if this till didn't take it. */
  otherPayment?: string;
}
export interface PaymentDetails {
  /** The customer's payment code, and the wallet that it is from. */
  barcode?: string;
  pay_type?: string;
  cashReceived?: Decimal;
}
