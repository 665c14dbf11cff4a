import { basisNotDeclared } from '@/change/basis';
import type { AreaTrials } from './trialsForTests';

export const onchainTrials: AreaTrials<'onchain'> = basisNotDeclared;
