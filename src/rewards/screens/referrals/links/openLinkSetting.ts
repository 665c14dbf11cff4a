import { openLazySheet } from '@/component/sheet/openLazySheet';
import type { LevelInfo, ShareCode } from '../../../referrals/rebates';

export interface LinkSetting {
  levelInfo: LevelInfo;
  /** What is changed; a new one where nothing is given. */
  code?: ShareCode;
}

export const openLinkSetting = (setting: LinkSetting) =>
  openLazySheet(() => import('./InvitationLinkSetting'), setting, setting.code ? 480 : 660);
