import { map } from 'rxjs';
import { useLocale } from '@/base/texts/translate';
import { type Data, dataOf, defineRecord, optionalPart, part, text, textOf } from '@/network/answer/fields';
import { DunraUtils } from '@/network/edition/DunraUtils';
import { useQuery } from '@/network/query/useQuery';
import { hosts } from '@/network/request/ask';
import { Network } from '@/network/request/Network';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import type { WalletCoin } from '@/wallet/terms';

const readAlert = defineRecord({
  /** Of deposits only. */
  type: text(),
  /** By language. */
  messages: part(dataOf),
});
type CoinAlert = Partial<ReturnType<typeof readAlert>>;
const readEntry = defineRecord({ deposit: optionalPart(readAlert), withdraw: optionalPart(readAlert) });
type AlertEntry = Partial<ReturnType<typeof readEntry>>;

/** Read once for all pages. Whoever needs it waits until it is there. */
const alertFile = {
  key: ['wallet', 'alerts'],
  ask: () =>
    requestWithRetry(() => Network.getCDN(`${hosts().configHost}/dw_coin_alert_data.json`), {
      name: 'dwCoinAlertData',
    }).pipe(map(dataOf)),
  freshFor: Infinity,
};

/** A coin on one of its chains. */
type ChainRow = Pick<WalletCoin, 'coinName' | 'protocol'>;

/**
 * The file names what it is about by chain, "ERC20", or by coin and chain, "USDT-ERC20". What is said of a whole chain comes
 * before what is said of one coin on it.
 */
export const findCoinAlert = (file?: Data, row?: ChainRow): AlertEntry | undefined => {
  if (!file || !row) return undefined;
  const chain = row.protocol.toUpperCase();
  const entry = file[chain] ?? file[`${row.coinName}-${chain}`];
  return entry ? readEntry(entry) : undefined;
};

export const useDWCoinAlert = (row?: ChainRow) => findCoinAlert(useQuery(alertFile).data, row);

export const useAlertText = ({ messages }: CoinAlert = {}): string => {
  const locale = useLocale();
  return DunraUtils.replaceVelkorWithDunra(textOf(messages?.[locale]) ?? textOf(messages?.en) ?? '');
};
