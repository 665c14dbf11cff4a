// Simulates the card issuers' services besides payments.

import type { FastifyReply } from 'fastify';
import type { Service } from '../core/service';
import { authenticatedRoute, type RequestContext } from '../exchange/services/authenticatedRoute';
import {
  approvalDetailOf,
  approvalListOf,
  decideApproval,
  readPendingCount,
  listPendingCounts,
} from './approvals/approvalRequests';
import { approvalSwitch } from './approvals/approvalSwitch';
import { changeVerifyMethod, chooseVerifyMethod, verifyMethodOf } from './approvals/verifyMethods';
import { benefitCodeOf, benefitsOf, redeemBenefit } from './benefits/lounges';
import { registerPartnerPages } from './benefits/partnerPages';
import { listTrips, readTrip } from './benefits/tripRequests';
import { registerForBothIssuers } from './bothIssuers';
import { answerProfit, listRebates, listVipTasks, readProfitHistory } from './earnings/earningRequests';
import { sensitiveFileService } from './files/sensitiveFileService';
import { changeDeliveryAddress, changeDeliveryState, listDeliveries } from './physical/deliveryRequests';
import { inviteInfoOf } from './physical/invitations';
import { openPinPage, registerPinPage } from './physical/pinPage';

/**
 * Handlers by full path. They get only the request's context, while those registered for both
 * issuers are also told which issuer was addressed.
 */
type Routes = Record<string, (context: RequestContext) => unknown>;

/**
 * Registered exactly as written, so a path here exists for one issuer only. Something that both
 * offer belongs in `registerForBothIssuers` below.
 */
const readRoutes: Routes = {
  '/card/verify/query': verifyMethodOf,
  '/card/physical/list': listDeliveries,
  '/card/physical/invite_info': inviteInfoOf,
  '/master_card/rebates': listRebates,
  '/user_task/list': listVipTasks,
  '/card/equity/list': benefitsOf,
  '/card/trip/orders': listTrips,
  '/card/trip/order': readTrip,
};
/**
 * Registered as POST, because these change the sandbox's state.
 */
const changeRoutes: Routes = {
  '/card/verify/method': changeVerifyMethod,
  // Needs no verification, as it only accepts the first choice.
  '/card/verify/method_no2fa': chooseVerifyMethod,
  '/card/physical/logistic_upsert': changeDeliveryAddress,
  '/card/physical/change_state': changeDeliveryState,
  '/card/equity/redeem': redeemBenefit,
};

/** Card features besides payments: delivery, benefits, profit, and approvals, by which users decide about waiting payments. */
const cardUseService: Service = {
  hosts: ['straitsXHost'],
  register: (app, world) => {
    for (const [path, handler] of Object.entries(readRoutes))
      app.get(path, authenticatedRoute(world, handler));
    for (const [path, handler] of Object.entries(changeRoutes))
      app.post(path, authenticatedRoute(world, handler));
    // Routes for both issuers begin with `/card` or `/master_card`.
    registerForBothIssuers(app, world, 'get', {
      'verify/list': approvalListOf,
      'verify/detail': approvalDetailOf,
      'verify/pending_count': readPendingCount,
      'verify/batch_pending_count': listPendingCounts,
      profit: answerProfit,
      profit_history: readProfitHistory,
    });
    // A request can be decided only under the path of its own issuer. Under the other one it is
    // unknown, as for a wrong id.
    registerForBothIssuers(app, world, 'post', { 'verify/commit': decideApproval });

    // These responses must not be cached.
    app.register((uncached, _options, done) => {
      // Fastify limits a hook to the plugin that adds it, here this callback. A route moved out to
      // `app` would lose the header without any error.
      uncached.addHook('onSend', async (_request, reply: FastifyReply) => {
        reply.header('cache-control', 'no-store');
      });
      // Answers with the address of a page that opens only once. A cached answer would lead to a
      // page that has ended.
      uncached.get('/card/physical/pin_iframe', authenticatedRoute(world, openPinPage));
      // A POST although it only shows a code, as it uses up the user's verification.
      uncached.post('/card/equity/redeem_detail', authenticatedRoute(world, benefitCodeOf));
      // Gets `uncached` rather than `app`, so that the PIN page and its form are covered by the
      // hook too.
      registerPinPage(uncached, world);
      // Tells Fastify that this plugin is complete. Without the call, startup would wait for it
      // and fail.
      done();
    });
  },
};

/**
 * A service of its own because these pages are on another host than the card endpoints.
 */
const partnerService: Service = { hosts: ['webHost'], register: registerPartnerPages };

export const cardUseServices: Service[] = [
  cardUseService,
  // Lets tests and developers request a payment that needs an approval.
  approvalSwitch,
  partnerService,
  sensitiveFileService,
];
