import { map } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { type Data, defineRecord, list, text, toRecordOrEmpty } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';
import { addressFault } from '@/wallet/address/addressFault';
import type { ChainCoin } from '@/wallet/coins/chainCoin';

const readRules = defineRecord({
  /** Patterns as text, optionally as "/pattern/flags". */
  rules: list(defineRecord({ rule: text() })),
});
type AddressRule = ReturnType<typeof readRules>['rules'][number];
/** Keys are coin and chain, "USDT---TRC20". Either can be empty, and then matches all. */
type AddressRules = Data;

const patternOf = (rule: string): RegExp | undefined => {
  const [, pattern = rule, flags] = /^\/(.*)\/([gimuy]*)$/s.exec(rule) ?? [];
  try {
    return new RegExp(pattern, flags);
  } catch {
    return undefined;
  }
};

/**
 * Returns the first rule that an address breaks, or null. `defaults` apply if `config` has no entry for the coin or chain.
 * Invalid patterns are ignored.
 */
export const getDataFromWithdrawalAddressValidationRulesConfig = (
  defaults: AddressRules,
  config: AddressRules,
  coin: string,
  chain: string,
  address: string,
): AddressRule | null => {
  // Only the most specific entry applies.
  const names = [`${coin}---${chain}`, `${coin}---`, `---${chain}`, '---'];
  const rules = names.map((name) => config[name]).find(Boolean) ?? defaults['---'];
  return readRules(rules).rules.find(({ rule }) => rule && patternOf(rule)?.test(address) === false) ?? null;
};
const findBrokenRule = getDataFromWithdrawalAddressValidationRulesConfig;

/** For all chains: addresses contain no spaces. */
const defaultRules: AddressRules = { '---': { rules: [{ rule: '/^\\S+$/' }] } };

const addressRules = {
  key: ['wallet', 'address rules'],
  queryFn: () =>
    Network.getCDN(`${hosts().configHost}/withdraw_address_rules.json`).pipe(map(toRecordOrEmpty)),
  staleTime: Infinity,
};

/**
 * Validates addresses for withdrawals and the address book. Without the loaded rules, only the default ones apply: the server
 * checks the address again.
 */
export const useWithdrawAddressValidCheck = () => {
  const st = useStr();
  const { data = {}, isLoading } = useQuery(addressRules);
  /** Returns an error text, or `undefined` for a valid address. */
  const problemOf = (address: string, coin: ChainCoin): string | undefined => {
    const { coinName, protocol, protocolDisplay: network } = coin;
    const typo = addressFault(address, network, coin.contract_address);
    if (typo) return st(typo);
    return findBrokenRule(defaultRules, data, coinName, protocol, address)
      ? st('withdraw_address_wrong', { coin: coin.display_name, network })
      : undefined;
  };
  return { isLoading, problemOf };
};

/**
 * Coins (each on one chain: "coin_chain") and chains whose addresses contain a colon. For all others, a prefix like "bitcoin:" is
 * removed from scanned codes.
 */
const colonCoins = new Set(['KAS_KAS', 'NACHO_KAS']);
const colonChains = new Set(['KAS', 'TON']);
export const allowsColon = ({ currency, protocol }: Pick<ChainCoin, 'currency' | 'protocol'>): boolean =>
  colonCoins.has(currency.toUpperCase()) || colonChains.has(protocol.toUpperCase());
