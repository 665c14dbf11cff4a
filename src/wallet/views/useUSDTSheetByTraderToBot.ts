import { useAccountInfo } from '@/account/state/accountHooks';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { availableBalanceIn } from '@/futures/account/customAsset';
import { useCustomAssets } from '@/futures/account/futuresAccount';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { showTransferSheet } from './walletSheets';

const dollar = 'USDT';

/** Returns a function that offers to transfer USDT from the futures account to the account that pays for bots. */
export const useUSDTSheetByTraderToBot =
  ({ quote }: { quote: string }) =>
  (amount: string) =>
    showTransferSheet({
      coin: dollar,
      // The required amount is in the bot's quote coin.
      amount: quote === dollar ? amount : undefined,
      from: 'TRADER_ACCOUNT',
      isFixed: true,
      // Does nothing, but the sheet shows no link to the new balance if there is a callback. The form of the bot shows the balance.
      onTransferred: () => undefined,
    });

/**
 * Button for the form of a bot that lacks money. `missing`: the lacking amount, `NaN` if unknown, and undefined if nothing is
 * missing. Returns undefined if the futures account can't provide it.
 */
export const useFuturesFunds = (coin: string, missing: Numeric | undefined) => {
  const st = useStr();
  const num = useNum();
  const openTransfer = useUSDTSheetByTraderToBot({ quote: coin });
  const isMissing = coin === dollar && missing !== undefined;
  const { isEnableManualAccount } = useAccountInfo();
  // Requests would fail without a futures account.
  const account = useCustomAssets(isMissing && isEnableManualAccount !== false);
  const available = new SafeDecimal(account ? availableBalanceIn(account, dollar) : 0);
  if (!isMissing || !available.greaterThan(0) || available.lessThan(missing)) return undefined;
  const needed = new SafeDecimal(missing);
  if (needed.isNaN()) return { text: st('bot_funds_from_futures'), onPress: () => openTransfer('') };
  const amount = SafeDecimal.min(needed.toDecimalPlaces(2, SafeDecimal.ROUND_UP), available).toFixed();
  return {
    text: st('bot_funds_amount_from_futures', { amount: num(amount, { of: dollar, coin: dollar }) }),
    onPress: () => openTransfer(amount),
  };
};
