import type { Translate } from '@/base/texts/translate';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { GAS_COIN } from '@/onchain/records/operations';
import { ETH_ADDRESS, MIN_DISPLAY_DECIMALS as maxDecimals, type WalletToken } from '@/onchain/records/tokens';
import { amountText, parseTypedAmount, unclearNumberText } from '@/wallet/withdrawal/amount';

/** Maximum decimals of a typed amount: 8 (`maxDecimals`, despite its original name), or fewer if the token has fewer. */
export const precisionOf = ({ decimals = 0 }: Pick<WalletToken, 'decimals'>): number =>
  Math.min(maxDecimals, decimals);

interface SendConditions {
  token: Pick<WalletToken, 'token_address' | 'symbol' | 'decimals'>;
  /** In whole tokens, like all amounts below; "NaN" while loading. */
  balance: string;
  ethBalance: string;
  /** Network fee in ETH. */
  fee: string;
  /** Minimum deposit of the exchange. Only for transfers to the user's account there. */
  minDeposit?: Numeric | null;
}

/**
 * Maximum amount: the whole balance with all digits, as a rest could never be sent. For ETH, this leaves enough for the network
 * fee. "NaN" while loading.
 */
export const maxSendAmount = ({ token, balance, fee }: SendConditions): string => {
  if (token.token_address !== ETH_ADDRESS)
    return new SafeDecimal(balance).toDecimalPlaces(token.decimals ?? 0, SafeDecimal.ROUND_DOWN).toFixed();
  const remaining = new SafeDecimal(balance).minus(fee);
  return remaining.isNegative()
    ? '0'
    : remaining.toDecimalPlaces(precisionOf(token), SafeDecimal.ROUND_DOWN).toFixed();
};

/** Returns an error text for an amount. Unknown balances and fees cause no error; the caller waits for them before sending. */
export const checkSendAmount = (
  text: string,
  conditions: SendConditions,
  st: Translate,
): string | undefined => {
  if (!text) return undefined;
  const parsedAmount = parseTypedAmount(text);
  if (parsedAmount === undefined) return unclearNumberText(st);
  const { token, balance, ethBalance, fee, minDeposit } = conditions;
  const amount = new SafeDecimal(parsedAmount);
  const precision = precisionOf(token);
  // Not an error: the user is still typing, and can't submit the form yet.
  if (amount.lessThanOrEqualTo(0)) return undefined;
  const coin = token.symbol;
  const smallestUnit = new SafeDecimal(10).pow(-precision);
  const min = minDeposit && smallestUnit.lessThan(minDeposit) ? new SafeDecimal(minDeposit) : smallestUnit;
  if (amount.lessThan(min)) return st('withdraw.limit.min', { min: amountText(min), coin });
  if (new SafeDecimal(balance).lessThanOrEqualTo(0)) return st('withdraw.limit.nobalance');
  const isEth = token.token_address === ETH_ADDRESS;
  // The whole balance must exceed the fee if ETH is sent, as the amount comes on top.
  const lacksGas = isEth
    ? new SafeDecimal(balance).lessThanOrEqualTo(fee)
    : new SafeDecimal(ethBalance).lessThan(fee);
  const maxAmount = maxSendAmount(conditions);
  // If the ETH doesn't cover the fee, the maximum is 0. The text about the fee explains that better.
  if (amount.greaterThan(maxAmount) && !(isEth && lacksGas))
    return st('withdraw.limit.balance', { balance: amountText(maxAmount), coin });
  if (lacksGas) return st('trade_wallet_withdraw_insufficient_amount_for_gas', { coin: GAS_COIN });
  if (amount.decimalPlaces() > precision && !amount.equals(maxAmount))
    return st('withdraw.limit.precision', { precision });
  return undefined;
};
