import { map } from 'rxjs';
import { useLocale } from '@/base/texts/translate';
import {
  type Data,
  defineRecord,
  nested,
  optionalNested,
  text,
  toOptionalText,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { DunraUtils } from '@/network/edition/DunraUtils';
import { useQuery } from '@/network/query/useQuery';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import type { ChainCoin } from '@/wallet/coins/chainCoin';

const readAlert = defineRecord({
  /** "warning" or "error". Only alerts for deposits have it. */
  type: text(),
  /** Texts by language. */
  messages: nested(toRecordOrEmpty),
});
type CoinAlert = Partial<ReturnType<typeof readAlert>>;
const readEntry = defineRecord({ deposit: optionalNested(readAlert), withdraw: optionalNested(readAlert) });
type AlertEntry = Partial<ReturnType<typeof readEntry>>;

const alertFile = {
  key: ['wallet', 'alerts'],
  queryFn: () =>
    requestWithRetry(() => Network.getCDN(`${hosts().configHost}/dw_coin_alert_data.json`), {
      name: 'dwCoinAlertData',
    }).pipe(map(toRecordOrEmpty)),
  staleTime: minute,
};

/** Identifies a coin and its chain. */
type ChainRow = Pick<ChainCoin, 'coinName' | 'protocol'>;

/**
 * Finds the alert for a coin. Keys of the file are chains, such as "ERC20", or coins with their chain, such as "USDT-ERC20". The
 * alert of a chain takes precedence.
 */
export const findCoinAlert = (file?: Data, row?: ChainRow): AlertEntry | undefined => {
  if (!file || !row) return undefined;
  const chain = row.protocol.toUpperCase();
  const entry = file[chain] ?? file[`${row.coinName}-${chain}`];
  return entry ? readEntry(entry) : undefined;
};

/** Alerts for deposits and withdrawals of a coin. Undefined while loading, or if there are none. */
export const useDWCoinAlert = (row?: ChainRow) => findCoinAlert(useQuery(alertFile).data, row);

/** Text of an alert in the user's language, or else in English. Empty without an alert. */
export const useAlertText = ({ messages }: CoinAlert = {}): string => {
  const locale = useLocale();
  return DunraUtils.replaceVelkorWithDunra(
    toOptionalText(messages?.[locale]) ?? toOptionalText(messages?.en) ?? '',
  );
};
