import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';

/** Shows what support asks for: which build runs here, and against which servers. */
export const showBuildSheet = () =>
  appSheet.push({ content: lazySheet(() => import('./BuildSheet'), {}), snapPoints: [300] });
