import type { Translate } from '@/base/texts/translate';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { convertWeiToEth, isKnownNumber, type useWalletFormatters } from '@/onchain/amounts';
import type { OperationChoices, OperationKind } from '@/onchain/operations/choices';
import { calculateNetworkFeeWithDecimal } from '@/onchain/operations/fees';
import { GAS_COIN } from '@/onchain/records/operations';
import { ETH_ADDRESS, type WalletToken } from '@/onchain/records/tokens';
import { COUNT_DOWN } from '@/onchain/swap/swapQuote';
import { convertHistoryItem } from '@/onchain/views/history/historyFace';

export interface Moved {
  token: WalletToken;
  /** In whole tokens, with all digits. */
  amount: string;
  /** The amount is an estimate, and displayed with fewer digits. */
  isRough?: boolean;
}

interface Face {
  title: string;
  /** Token that the user pays or approves. */
  paid?: Moved;
  /** Token that the user receives. */
  bought?: Moved;
  /** Addresses of sender, recipient or spender. */
  ends?: readonly { title: string; address: string }[];
  facts: { title: string; value: string }[];
  note?: string;
  /** Label of the confirmation button. */
  yes: string;
  /** Label of the other button, if "Cancel" could be read as the operation itself. */
  leave?: string;
  /** Seconds until the confirmation expires. */
  holdsFor?: number;
}

export interface Words {
  st: Translate;
  figures: ReturnType<typeof useWalletFormatters>;
  /** Address of the user's wallet; `undefined` while loading. */
  owner: string | undefined;
  /** Formats an amount of ETH with its value. */
  feeText: (fee: string) => string;
}

const inTokens = (token: WalletToken, units: string): Moved => ({
  token,
  amount: convertWeiToEth(units, token.decimals),
});

const networkFee = ({ st, feeText }: Words, fee: string) => ({
  title: st('onchain_network_fee'),
  value: feeText(fee),
});

/** Data of the transaction that is replaced, with old and new fees. */
const replacing = ({ record, fees }: OperationChoices['speedUp'], words: Words) => {
  const { st, feeText } = words;
  const { target, amount } = convertHistoryItem(record);
  const before = calculateNetworkFeeWithDecimal(record.gas, record.gas?.gas_limit);
  return {
    ...(target &&
      amount !== undefined &&
      record.tx_type !== 'approve' && { paid: { token: target, amount } }),
    facts: [
      { title: st('onchain_fee_before'), value: feeText(before) },
      { title: st('onchain_fee_new'), value: feeText(fees.fee) },
    ],
  };
};

/** Content of the confirmation sheet for each kind of operation. It shows only data that is also sent. */
export const operationSheetContents: {
  [Name in OperationKind]: (choice: OperationChoices[Name], words: Words) => Face;
} = {
  swap: ({ in_token, out_token, quote, fees }, words) => {
    const { st, figures } = words;
    const [paid, bought] = [inTokens(in_token, quote.in_amount), inTokens(out_token, quote.out_amount)];
    const minReceived = convertWeiToEth(quote.min_out_amount, out_token.decimals);
    const each = new SafeDecimal(bought.amount).div(paid.amount);
    return {
      title: st('onchain_confirm_swap'),
      paid,
      bought: { ...bought, isRough: true },
      ends: quote.contract_address ? [{ title: st('onchain_router'), address: quote.contract_address }] : [],
      facts: [
        { title: st('onchain_least_received'), value: `${figures.exact(minReceived)} ${out_token.symbol}` },
        {
          title: st('word_price'),
          value: `1 ${in_token.symbol} = ${figures.roughly(each)} ${out_token.symbol}`,
        },
        { title: st('onchain_slippage'), value: figures.percent(quote.slippage, { sign: undefined }) },
        {
          title: st('onchain_price_impact'),
          value: figures.percent(quote.price_impact_percent, { sign: undefined }),
        },
        networkFee(words, fees.fee),
      ],
      yes: st('onchain_confirm_swap'),
      holdsFor: COUNT_DOWN,
    };
  },
  approve: ({ token, spender_address, amount, fees }, words) => ({
    title: words.st('onchain_confirm_approve', { coin: token.symbol }),
    paid: inTokens(token, amount),
    ends: [
      ...(words.owner ? [{ title: words.st('onchain_trader_own'), address: words.owner }] : []),
      { title: words.st('onchain_spender'), address: spender_address },
    ],
    facts: [{ title: words.st('onchain_network'), value: 'Ethereum' }, networkFee(words, fees.fee)],
    note: words.st('onchain_confirm_approve_note'),
    yes: words.st('onchain_swap_allow', { token: token.symbol }),
  }),
  send: ({ token, to_address, amount, fees }, words) => {
    const paid = inTokens(token, amount);
    const { st, figures } = words;
    return {
      title: st('onchain_send'),
      paid,
      ends: [{ title: st('onchain_receiver'), address: to_address }],
      facts: [
        { title: st('onchain_network'), value: 'Ethereum' },
        networkFee(words, fees.fee),
        ...(token.token_address === ETH_ADDRESS
          ? [
              {
                title: st('onchain_leaves_altogether'),
                value: `${figures.exact(new SafeDecimal(paid.amount).plus(fees.fee))} ${GAS_COIN}`,
              },
            ]
          : []),
      ],
      note: st('onchain_confirm_send_note'),
      yes: st('onchain_send'),
    };
  },
  toExchange: ({ token, amount, fees }, words) => ({
    title: words.st('onchain_confirm_to_exchange'),
    paid: inTokens(token, amount),
    facts: [
      { title: words.st('onchain_receiver'), value: words.st('onchain_exchange_account') },
      networkFee(words, fees.fee),
    ],
    note: words.st('onchain_confirm_to_exchange_note'),
    yes: words.st('onchain_send_move'),
  }),
  speedUp: (choice, words) => ({
    title: words.st('onchain_confirm_speed_up'),
    ...replacing(choice, words),
    note: words.st('onchain_confirm_speed_up_note'),
    yes: words.st('onchain_speed_up'),
  }),
  cancel: (choice, words) => ({
    title: words.st('onchain_confirm_cancel'),
    ...replacing(choice, words),
    note: words.st('onchain_confirm_cancel_note'),
    yes: words.st('onchain_cancel'),
    leave: words.st('onchain_not_now'),
  }),
};

/** Whether all displayed amounts are known. The user can't confirm a "--". */
export const areAllAmountsKnown = ({ paid, bought }: Face, fee: string): boolean =>
  isKnownNumber(fee) && [paid, bought].every((moved) => moved === undefined || isKnownNumber(moved.amount));
