/** URL prefixes of transactions and addresses. */
type Explorer = [transaction: string, address: string];

const scanner = (origin: string): Explorer => [`${origin}/tx/`, `${origin}/address/`];

const ethereum = scanner('https://etherscan.io');
const smartChain = scanner('https://bscscan.com');
const tron: Explorer = ['https://tronscan.org/#/transaction/', 'https://tronscan.org/#/address/'];
const polygon = scanner('https://polygonscan.com');
const solana: Explorer = ['https://solscan.io/tx/', 'https://solscan.io/account/'];

/** By chain in capitals, or by coin if the record names no chain. */
const explorers: Partial<Record<string, Explorer>> = {
  BTC: scanner('https://mempool.space'),
  LTC: scanner('https://litecoinspace.org'),
  ETH: ethereum,
  ERC20: ethereum,
  BEP20: smartChain,
  BSC: smartChain,
  TRX: tron,
  TRC20: tron,
  POLYGON: polygon,
  MATIC: polygon,
  SOL: solana,
  SOLANA: solana,
  ARBITRUM: scanner('https://arbiscan.io'),
  OPTIMISM: scanner('https://optimistic.etherscan.io'),
  BASE: scanner('https://basescan.org'),
  TON: ['https://tonviewer.com/transaction/', 'https://tonviewer.com/'],
  XRP: ['https://xrpscan.com/tx/', 'https://xrpscan.com/account/'],
  KAS: ['https://explorer.kaspa.org/txs/', 'https://explorer.kaspa.org/addresses/'],
};

/** URL of a transaction or address in the chain's block explorer; `undefined` if there is none. */
export const getBlockExplorerUrl = ({
  coinName,
  protocol,
  txId,
  address,
}: {
  coinName: string;
  protocol?: string;
  txId?: string;
  address?: string;
}): string | undefined => {
  const [transactions, addresses] = explorers[(protocol || coinName).toUpperCase()] ?? [];
  if (txId) return transactions && transactions + encodeURIComponent(txId);
  return address && addresses && addresses + encodeURIComponent(address);
};
