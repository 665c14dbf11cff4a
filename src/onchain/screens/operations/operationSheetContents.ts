import type { Translate } from '@/base/texts/translate';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isKnownNumber, toWholeTokens, type useWalletFormatters } from '@/onchain/amounts';
import type { OperationChoices, OperationKind } from '@/onchain/operations/choices';
import { calculateNetworkFeeWithDecimal, gasLimitOf } from '@/onchain/operations/fees';
import { GAS_COIN } from '@/onchain/records/operations';
import { ETH_ADDRESS, type WalletToken } from '@/onchain/records/tokens';
import { quotedAmountsOf } from '@/onchain/swap/swapFacts';
import { COUNT_DOWN } from '@/onchain/swap/swapQuote';
import { convertHistoryItem } from '@/onchain/views/history/historySummary';

export interface TokenAmount {
  token: WalletToken;
  /** In whole tokens, with all digits. */
  amount: string;
  /** The amount is an estimate, and displayed with fewer digits. */
  isRough?: boolean;
}

interface SheetContent {
  title: string;
  /** Token that the user pays or approves. */
  paidAmount?: TokenAmount;
  /** Token that the user receives. */
  receivedAmount?: TokenAmount;
  /** Addresses of sender, recipient or spender. */
  addresses?: readonly { title: string; address: string }[];
  details: { title: string; value: string }[];
  note?: string;
  /** Label of the confirmation button. */
  confirmText: string;
  /** Label of the other button, if "Cancel" could be read as the operation itself. */
  cancelText?: string;
  /** Seconds until the confirmation expires. */
  validSeconds?: number;
}

export interface Formatters {
  st: Translate;
  format: ReturnType<typeof useWalletFormatters>;
  /** Address of the user's wallet; `undefined` while loading. */
  owner: string | undefined;
  /** Formats an amount of ETH with its value. */
  feeText: (fee: string) => string;
}

const inTokens = (token: WalletToken, units: string): TokenAmount => ({
  token,
  amount: toWholeTokens(units, token.decimals),
});

const networkFee = ({ st, feeText }: Formatters, fee: string) => ({
  title: st('onchain_network_fee'),
  value: feeText(fee),
});

/** Data of the transaction that is replaced, with old and new fees. */
const replacementContent = ({ record, fees }: OperationChoices['speedUp'], formatters: Formatters) => {
  const { st, feeText } = formatters;
  // Of a pending swap, `amount` is the paid one, which belongs to `source`.
  const { source, target, amount } = convertHistoryItem(record);
  const token = source ?? target;
  const previousFee = calculateNetworkFeeWithDecimal(record.gas, gasLimitOf(record));
  return {
    // Left out for approvals, whose `amount` is 0, as they move no tokens. An unknown amount would disable the confirmation.
    ...(token && isKnownNumber(amount) && record.tx_type !== 'approve' && { paidAmount: { token, amount } }),
    details: [
      { title: st('onchain_fee_before'), value: feeText(previousFee) },
      { title: st('onchain_fee_new'), value: feeText(fees.fee) },
    ],
  };
};

/** Content of the confirmation sheet for each kind of operation. It shows only data that is also sent. */
export const operationSheetContents: {
  [Name in OperationKind]: (choice: OperationChoices[Name], formatters: Formatters) => SheetContent;
} = {
  swap: ({ in_token, out_token, quote, tax, fees }, formatters) => {
    const { st, format } = formatters;
    const paidAmount = inTokens(in_token, quote.in_amount);
    const { amount, minAmount } = quotedAmountsOf(quote, out_token, tax);
    const price = new SafeDecimal(amount).div(paidAmount.amount);
    return {
      title: st('onchain_confirm_swap'),
      paidAmount,
      receivedAmount: { token: out_token, amount, isRough: true },
      addresses: quote.contract_address
        ? [{ title: st('onchain_router'), address: quote.contract_address }]
        : [],
      details: [
        { title: st('onchain_least_received'), value: `${format.exact(minAmount)} ${out_token.symbol}` },
        {
          title: st('word_price'),
          value: `1 ${in_token.symbol} = ${format.roughly(price)} ${out_token.symbol}`,
        },
        // Both are percentages. Shown without the "+" that `percent` adds by default.
        { title: st('onchain_slippage'), value: format.percent(quote.slippage, { sign: undefined }) },
        {
          title: st('onchain_price_impact'),
          value: format.percent(quote.price_impact_percent, { sign: undefined }),
        },
        networkFee(formatters, fees.fee),
      ],
      confirmText: st('onchain_confirm_swap'),
      validSeconds: COUNT_DOWN,
    };
  },
  approve: ({ token, spender_address, amount, fees }, formatters) => ({
    title: formatters.st('onchain_confirm_approve', { coin: token.symbol }),
    paidAmount: inTokens(token, amount),
    addresses: [
      ...(formatters.owner
        ? [{ title: formatters.st('onchain_trader_own'), address: formatters.owner }]
        : []),
      { title: formatters.st('onchain_spender'), address: spender_address },
    ],
    details: [
      { title: formatters.st('onchain_network'), value: 'Ethereum' },
      networkFee(formatters, fees.fee),
    ],
    note: formatters.st('onchain_confirm_approve_note'),
    confirmText: formatters.st('onchain_swap_allow', { token: token.symbol }),
  }),
  send: ({ token, to_address, amount, fees }, formatters) => {
    const paidAmount = inTokens(token, amount);
    const { st, format } = formatters;
    return {
      title: st('onchain_send'),
      paidAmount,
      addresses: [{ title: st('onchain_receiver'), address: to_address }],
      details: [
        { title: st('onchain_network'), value: 'Ethereum' },
        networkFee(formatters, fees.fee),
        ...(token.token_address === ETH_ADDRESS
          ? [
              {
                title: st('onchain_leaves_altogether'),
                value: `${format.exact(new SafeDecimal(paidAmount.amount).plus(fees.fee))} ${GAS_COIN}`,
              },
            ]
          : []),
      ],
      note: st('onchain_confirm_send_note'),
      confirmText: st('onchain_send'),
    };
  },
  toExchange: ({ token, amount, fees }, formatters) => ({
    title: formatters.st('onchain_confirm_to_exchange'),
    paidAmount: inTokens(token, amount),
    details: [
      { title: formatters.st('onchain_receiver'), value: formatters.st('onchain_exchange_account') },
      networkFee(formatters, fees.fee),
    ],
    confirmText: formatters.st('onchain_send_move'),
  }),
  speedUp: (choice, formatters) => ({
    title: formatters.st('onchain_confirm_speed_up'),
    ...replacementContent(choice, formatters),
    note: formatters.st('onchain_confirm_speed_up_note'),
    confirmText: formatters.st('onchain_speed_up'),
  }),
  cancel: (choice, formatters) => ({
    title: formatters.st('onchain_confirm_cancel'),
    ...replacementContent(choice, formatters),
    note: formatters.st('onchain_may_go_through'),
    confirmText: formatters.st('onchain_cancel'),
    cancelText: formatters.st('onchain_not_now'),
  }),
};

/** Whether all displayed amounts are known. The user can't confirm a "--". */
export const areAllAmountsKnown = ({ paidAmount, receivedAmount }: SheetContent, fee: string): boolean =>
  isKnownNumber(fee) &&
  [paidAmount, receivedAmount].every(
    (tokenAmount) => tokenAmount === undefined || isKnownNumber(tokenAmount.amount),
  );
