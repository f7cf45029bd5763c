// What happened to a customer: changes of balance, purchases, coupons, gifts.
export {};
