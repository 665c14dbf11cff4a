import { verifyOrder } from './verifyOrder';

const check = { createOrderVerify: verifyOrder };

/** For order forms: `createOrderVerify` lets the user verify an order that the server rejected without verification. */
export const useCreateOrderCheck = () => check;
