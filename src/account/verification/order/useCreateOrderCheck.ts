import { verifyOrder } from './verifyOrder';

const check = { createOrderVerify: verifyOrder };

/** Verification of held orders, for order forms. */
export const useCreateOrderCheck = () => check;
