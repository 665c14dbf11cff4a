import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { CoinChoice } from './CoinSheet';

/** Opens a sheet with the given coins. Calls `choice.onChoose` with the selected one. */
export const openCoinSheet = (choice: CoinChoice) => openLazySheet(() => import('./CoinSheet'), choice);
