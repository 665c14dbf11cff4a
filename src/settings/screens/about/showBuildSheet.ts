import { appSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';

/** Shows the build and the server, which support asks for. */
export const showBuildSheet = () => appSheet.push({ content: lazySheet(() => import('./BuildSheet'), {}) });
