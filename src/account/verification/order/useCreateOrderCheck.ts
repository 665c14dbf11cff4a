import { verifyOrder } from './verifyOrder';

const check = { createOrderVerify: verifyOrder };

/** For forms that place orders: how the user confirms one that the server holds. */
export const useCreateOrderCheck = () => check;
