import { useLocale } from '@/base/texts/translate';
import { DunraUtils } from '@/network/edition/DunraUtils';
import { useQuery } from '@/network/query/useQuery';
import { Network } from '@/network/request/Network';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import type { WalletCoin } from '@/trade_api/account/walletRecords';
import { hosts } from '@/trade_api/requests';

export interface CoinAlert {
  /** Of deposits only. */
  type?: string;
  /** By language. */
  messages?: Partial<Record<string, string>>;
}
interface AlertEntry {
  deposit?: CoinAlert;
  withdraw?: CoinAlert;
}
/** By chain, "ERC20", or by coin and chain, "USDT-ERC20". */
type AlertFile = Partial<Record<string, AlertEntry>>;

/** Read once for all pages. Whoever needs it waits until it is there. */
const alertFile = {
  key: ['wallet', 'alerts'],
  ask: () =>
    requestWithRetry(() => Network.getCDN<AlertFile>(`${hosts().configHost}/dw_coin_alert_data.json`), {
      name: 'dwCoinAlertData',
    }),
  freshFor: Infinity,
};

/** A coin on one of its chains. */
type ChainRow = Pick<WalletCoin, 'coinName' | 'protocol'>;

/** What is said of a whole chain comes before what is said of one coin on it. */
export const findCoinAlert = (file?: AlertFile, row?: ChainRow): AlertEntry | undefined => {
  if (!file || !row) return undefined;
  const chain = row.protocol.toUpperCase();
  return file[chain] ?? file[`${row.coinName}-${chain}`];
};

export const useDWCoinAlert = (row?: ChainRow) => findCoinAlert(useQuery(alertFile).data, row);

export const useAlertText = ({ messages }: CoinAlert = {}): string => {
  const locale = useLocale();
  return DunraUtils.replaceVelkorWithDunra(messages?.[locale] ?? messages?.en ?? '');
};

/** Notices are plain texts. One that names coins or chains, but none of this coin's, is about others. */
export const isAboutCoin = (notice: string, coin: string, rows: readonly ChainRow[]): boolean => {
  // "GMT+8" is a time, though there is a coin of that name.
  const words = new Set(notice.match(/\b[A-Z0-9]{2,}\b(?!\s?[+-]\d)/g));
  const isNamed = ({ coinName, protocol }: ChainRow) => words.has(coinName) || words.has(protocol);
  return !rows.some(isNamed) || rows.some((row) => row.coinName === coin && isNamed(row));
};
