import type { WalletCoin } from '@/trade_api/account/walletRecords';

type ChainRow = Pick<WalletCoin, 'coinName' | 'protocol'>;

/** Notices are plain texts. One that names coins or chains, but none of this coin's, is about others. */
export const isAboutCoin = (notice: string, coin: string, rows: readonly ChainRow[]): boolean => {
  const words = new Set(notice.match(/[A-Z0-9]{2,}/g));
  const isNamed = ({ coinName, protocol }: ChainRow) => words.has(coinName) || words.has(protocol);
  return !rows.some(isNamed) || rows.some((row) => row.coinName === coin && isNamed(row));
};
