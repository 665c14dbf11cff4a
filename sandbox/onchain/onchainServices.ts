// Lists the simulated on-chain services.

import type { Service } from '../core/service';
import { chainMarketServices } from './chainMarketServices';
import { ownWalletServices } from './ownWalletServices';

/** The on-chain wallet, and market data of the chain. */
export const onchainServices: Service[] = [...ownWalletServices, ...chainMarketServices];
