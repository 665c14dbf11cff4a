import { openLazySheet } from '@/component/sheet/openLazySheet';

const open = () => openLazySheet(() => import('./AutoCopyBotFollowParseView'), {}, '65%');

/** Opens a sheet into which the link of a published bot is pasted. */
export const useAutoCopyBotFollowParseSheet = () => [open] as const;
