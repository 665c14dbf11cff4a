import { StyleSheet } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import { TickerPageTag } from '@/market/screens/list/tickerTags';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import { WarningLocal } from './WarningLocal';

const { SpotInnovationZone, SpotStockToken, SpotMainStockToken, SpotSnarlow } = MarketMenuNS.MarketMenuId;

// Despite the text's id, this is about tokens of US stocks.
const stocks = { text: 'ticker_tag_snarlow_topic_ai_warning', id: TickerPageTag.us_stocks_token } as const;
/**
 * Warnings by menu id, or by the name or tag of a list. After the user has dismissed one, all warnings with the same `id` stay
 * hidden.
 */
const warnings = new Map<string, { text: PlainMessageId; id: string }>([
  [SpotInnovationZone, { text: 'ticker_tag_innovative_tag_warning', id: 'mart_spot_area' }],
  [SpotStockToken, stocks],
  [SpotMainStockToken, stocks],
  // The list that can switch between these tokens and their perpetuals.
  [TickerPageName.RWA_US_STOCK_TOKEN, stocks],
  [TickerPageTag.us_stocks_token, stocks],
  [SpotSnarlow, { text: 'ticker_tag_snarlow_meme_recommend_warning', id: TickerPageTag.meme_recommend }],
]);

/** Risk warning for the pairs of a menu entry, if there is one. */
export const DynamicTickerTips = ({ menuId }: { menuId: string }) => {
  const st = useStr();
  const warning = warnings.get(menuId);
  if (!warning) return null;
  return <WarningLocal key={warning.id} id={warning.id} text={st(warning.text)} style={styles.place} />;
};

const styles = StyleSheet.create({ place: { marginTop: 10, marginHorizontal: 16 } });
