import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { CoinChoice } from './CoinSheet';

export const openCoinSheet = (choice: CoinChoice) => openLazySheet(() => import('./CoinSheet'), choice);
