/*
 * Builds icon URLs on the configured icon host, or an empty string without a name.
 */
import { getHostConfig } from '@/network/host/HostConfigManager';

const convertToUriName = (name?: string): string =>
  (name ?? '').toLowerCase().replace(/[.+ /?%#=\\[\]]/g, '_');

/** Addresses of the icons of coins and markets. */
export const IconManager = {
  convertToUriName,
  // Cuts the suffix before lower-casing, as the pattern is case-sensitive: "BTC.SWAP" gives "btc".
  getCoinIconUri: (coin?: string): string =>
    coin ? `${getHostConfig().iconHost}/coin/${convertToUriName(coin.replace(/\.SWAP$/, ''))}_3x.png` : '',
  getMarketIconUri: (market?: string): string =>
    market ? `${getHostConfig().iconHost}/exchange/${convertToUriName(market)}_3x.png` : '',
};
