/*
 * Registers the pages for referrals, red packets and bonuses under one area. Each route is a
 * function around a dynamic import, so a page's code is requested only when its function is
 * called.
 */
import { defineArea } from '@/base/route/defineArea';

const routes = {
  InvitedRebatePage: () => import('./screens/referrals/InvitedRebatePage'),
  InvitationLinkListPage: () => import('./screens/referrals/links/InvitationLinkListPage'),
  RebateHistoryPage: () => import('./screens/referrals/RebateHistoryPage'),
  InvitationMaterials: () => import('./screens/referrals/InvitationMaterials'),
  RedPacket: () => import('./screens/redPackets/RedPacketPage'),
  RedPacketCreation: () => import('./screens/redPackets/send/RedPacketCreation'),
  RedPacketCreateResult: () => import('./screens/redPackets/send/RedPacketCreateResult'),
  RedPacketRecords: () => import('./screens/redPackets/records/RedPacketRecords'),
  RedPacketDetail: () => import('./screens/redPackets/detail/RedPacketDetail'),
  GridV4FuturesBonusDetailsPage: () => import('./screens/bonuses/G4FBonusStatePage'),
};

/**
 * Adds these routes to the shared type by declaration merging. Because of `typeof routes`, a page
 * added above is typed here without another edit.
 */
declare module '@/base/route/params' {
  interface AreaRoutes {
    rewards: typeof routes;
  }
}

/**
 * A new page needs its own entry in `deepLinks` before links can open it: `RedPacketDetail`, for
 * example, has none.
 */
export const rewardsArea = defineArea({
  name: 'rewards',
  routes,
  // Pages that links can open, with the parameters that these may set.
  deepLinks: {
    InvitedRebatePage: ['tab'],
    InvitationLinkListPage: [],
    RebateHistoryPage: [],
    InvitationMaterials: [],
    RedPacket: ['gift_box_token'],
    GridV4FuturesBonusDetailsPage: ['bonus_id'],
  },
});
