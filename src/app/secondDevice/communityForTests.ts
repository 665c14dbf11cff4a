import { basisNotDeclared } from '@/change/basis';
import type { AreaTrials } from './trialsForTests';

export const communityTrials: AreaTrials<'community'> = basisNotDeclared;
