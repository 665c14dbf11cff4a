import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { LinkSetting } from './InvitationLinkSetting';

/** Opens the sheet that creates an invitation link, or changes how an existing one splits the rebate with invited friends. */
export const openLinkSetting = (setting: LinkSetting) =>
  openLazySheet(() => import('./InvitationLinkSetting'), setting);
