import { investmentRequests } from './orders/investmentRequests';
import { productRequests } from './products/productRequests';
import { trialRequests } from './trial/trialRequests';

/**
 * Requests for dual investments. The user invests one coin of a pair, such as BTC/USDT, at a strike price. At the end, it is paid
 * back with interest, or converted to the other coin. The "side" of an investment is the invested coin.
 */
export const DCMV2 = { ...productRequests, ...investmentRequests, ...trialRequests };
