import { map } from 'rxjs';
import type { Question } from '@/network/query/cache';
import { DCMV2, type DualShowGroup } from '../DCMV2';

/** The groups by which products are shown, in their order. */
export const dualShowProducts = (useV2 = false): Question<DualShowGroup[]> => ({
  key: ['earnDual', 'groups', useV2],
  ask: () =>
    DCMV2.queryDualShowGroup(useV2).pipe(map((groups) => groups.toSorted((a, b) => a.sort - b.sort))),
});
