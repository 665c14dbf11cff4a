import { basisNotDeclared } from '@/change/basis';
import type { AreaTrials } from './trialsForTests';

export const spotTrials: AreaTrials<'spot'> = basisNotDeclared;
