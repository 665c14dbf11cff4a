import { View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { presentationOf } from '@/bot/card/presentations';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { CardFigures, isFigureVisible } from '@/bot/screens/card/CardFigures';
import { layoutOf } from '@/bot/screens/card/layouts';

/**
 * Shown when the user adds money to a copied lock-fund grid, a long-term grid whose coin balance is part of its result. Omits the
 * investment, as it is shown next to the amount.
 */
export const CopiedGrid = ({ bot }: { bot: ExchangeOrder }) => {
  const style = useStyle(styles);
  const figures = presentationOf(bot)?.figures(bot) ?? [];
  return (
    <View style={style.figures}>
      <CardFigures
        // As many figures as on the bot's card in lists.
        figures={figures
          .filter((figure) => figure.about !== 'invested' && isFigureVisible(figure))
          .slice(0, layoutOf('list').figures)}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  figures: { padding: 12, borderRadius: corner.card, backgroundColor: t.fill },
}));
