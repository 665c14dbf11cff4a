import { openLazySheet } from '@/component/sheet/openLazySheet';

const open = () => openLazySheet(() => import('./AutoCopyBotFollowParseView'), {});

/** Returns a tuple with one function, which opens the sheet for pasting a link to a published bot. */
export const useAutoCopyBotFollowParseSheet = () => [open] as const;
