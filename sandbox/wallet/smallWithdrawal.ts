/** For tests: a withdrawal request with all fields that the app sends. */
export const smallWithdrawal = {
  exchange: 'velkor.v2',
  code: 'USDT_TRC20',
  address: `T${'a'.repeat(33)}`,
  tag: '',
  amount: '20',
  google_code: '',
  note: '',
};
