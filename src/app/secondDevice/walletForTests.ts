import { basisNotDeclared } from '@/change/basis';
import type { AreaTrials } from './trialsForTests';

export const walletTrials: AreaTrials<'wallet'> = basisNotDeclared;
