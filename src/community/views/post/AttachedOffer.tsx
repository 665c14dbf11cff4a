/*
 * Shows the coin pair, price and expiry of a dual investment that is attached to a post. The card
 * only displays the offer it is given; a tap on its button passes the whole offer on to the search
 * for a similar product. The sign-in check wraps that handler, so it runs on the tap and not while
 * rendering.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { copyDCFMOrderAction as openSimilarProduct } from '@/community/posts/copying';
import type { DualOffer } from '@/community/posts/readAttachments';
import { withSignInCheck } from '@/community/views/withSignInCheck';
import { VButton } from '@/component/button/VButton';
import { DualProductCoinIcon } from '@/component/icon/DualProductCoinIcon';
import { Card } from '@/component/layout/Card';
import { DualCoinType } from '@/earn/dual/terms';
import { coinName } from '@/market/pair/coinName';
import { useDateFormatter } from '@/network/date/DateFormatter';

/** Terms of an author's dual investment, with a button that searches for a similar product. */
export const AttachedOffer = ({ offer }: { offer: DualOffer }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_minute: date } = useDateFormatter();
  // `side` picks the sentence: `DualCoinType.base` gives the text for selling at the strike price,
  // any other value the one for buying. Both name the base coin, so `currency` appears only in the
  // icon.
  const { base, currency, side, strike, expireTime } = offer;
  return (
    <Card style={style.card}>
      <View style={style.row}>
        <DualProductCoinIcon base={base} quote={currency} imageSize={32} />
        <View style={style.words}>
          <Text style={style.name}>
            {st(side === DualCoinType.base ? 'dual_sell_at' : 'dual_buy_at', {
              coin: coinName(base),
              price: num(strike),
            })}
          </Text>
          <Text style={style.text}>{st('community_offer_text', { date: date(expireTime) })}</Text>
        </View>
      </View>
      <VButton
        text={st('community_offer_find')}
        onPress={withSignInCheck(() => openSimilarProduct(offer))}
        style={style.copy}
        textStyle={style.copyText}
      />
    </Card>
  );
};

/**
 * `flex: 1` gives the texts the width left beside the icon, and `minWidth: 0` lets them shrink and
 * wrap instead of widening the row.
 */
const styles = createStyles((t) => ({
  card: { gap: 12 },
  row: { flexDirection: 'row', gap: 8 },
  words: { flex: 1, minWidth: 0 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary },
  copy: { minHeight: 44 },
  copyText: { fontSize: 14 },
}));
