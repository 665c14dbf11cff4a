import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { PRODUCT_TYPE } from '@/network/edition/edition';
import { Network } from '@/network/request/Network';

/** What the exchange tells of a coin. */
export interface CoinEncyclopedia {
  coin: string;
  contract_address?: string;
  [further: string]: unknown;
}

/** A coin of the meme market, found by its contract. */
export interface MemeInfo {
  base: string;
  quote: string;
  contract_address: string;
}

const host = () => getTradeDependencyInstance().getRunTimeHost().quotation;

/** The edition for the United States has its own service for the stories of coins. */
const storyHost = () => {
  const lent = getTradeDependencyInstance();
  return lent.getProductType() === PRODUCT_TYPE.VELKOR_US_V2 ? lent.getRunTimeHost().coinCapHost : host();
};

export const getCoinEncyclopedia = (data: { base: string }) =>
  Network.get<CoinEncyclopedia>({ url: `${storyHost()}/coin_encyclopedia`, data });

export const getCoinEncyclopediaByBatch = (data: { base_list: string[] }) =>
  Network.post<CoinEncyclopedia[]>({ url: `${host()}/coin_encyclopedia/batch`, data });

export const getMemeInfoFromAddress = (data: { contract_address: string }) =>
  Network.get<{ items: MemeInfo[] }>({ url: `${host()}/meme/search_address`, data });
