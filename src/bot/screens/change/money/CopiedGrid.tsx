import TrendingUp from 'lucide-react-native/icons/trending-up';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { presentationOf } from '@/bot/card/presentations';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { CardFigures, isFigureVisible, maxListFigures } from '@/bot/screens/card/CardFigures';

/**
 * Header of the form that adds money to a copied lock-fund grid: how the copy has done so far. Lock-fund grids run for long, and
 * count the coins that they hold as a part of their result. Omits the investment, as it is shown next to the amount.
 */
export const CopiedGrid = ({ bot }: { bot: ExchangeOrder }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { card } = useTheme();
  const figures = presentationOf(bot)?.figures(bot) ?? [];
  return (
    <>
      <View style={[style.box, style.tip]}>
        <View style={style.badge}>
          <TrendingUp size={16} color={card} />
        </View>
        <Text style={style.text}>{st('bot_money_add_note')}</Text>
      </View>
      <View style={[style.box, style.figures]}>
        <CardFigures
          // As many figures as on the bot's card in lists.
          figures={figures
            .filter((figure) => figure.about !== 'invested' && isFigureVisible(figure))
            .slice(0, maxListFigures)}
        />
      </View>
    </>
  );
};

const styles = createStyles((t) => ({
  box: { padding: 12, borderRadius: corner.card },
  tip: { flexDirection: 'row', alignItems: 'center', gap: 12, backgroundColor: t.c_increase_2 },
  badge: {
    width: 28,
    height: 28,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.increase,
  },
  text: { flex: 1, ...font.label, color: t.increase },
  figures: { backgroundColor: t.fill },
}));
