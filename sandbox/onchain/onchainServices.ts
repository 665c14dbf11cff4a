import type { Service } from '../core/service';
import { chainMarketServices } from './chainMarketServices';
import { ownWalletServices } from './ownWalletServices';

/** The wallet on the chain, and the market that it looks at. */
export const onchainServices: Service[] = [...ownWalletServices, ...chainMarketServices];
