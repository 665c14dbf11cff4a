import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { LinkSetting } from './InvitationLinkSetting';

export const openLinkSetting = (setting: LinkSetting) =>
  openLazySheet(() => import('./InvitationLinkSetting'), setting);
