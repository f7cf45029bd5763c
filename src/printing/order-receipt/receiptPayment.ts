export interface ReceiptPayment {
  name: string;
  money: string;
}
