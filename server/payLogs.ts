// Payments that went through the payment platform, with their refunds.
export {};
