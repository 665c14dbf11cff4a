import { basisNotDeclared } from '@/change/basis';
import type { AreaTrials } from './trialsForTests';

export const cardTrials: AreaTrials<'card'> = basisNotDeclared;
