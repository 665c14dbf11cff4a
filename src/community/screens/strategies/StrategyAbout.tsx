/*
 * Shows a paged list of strategies below a card that explains them in a few points. The card is
 * passed as the list's header, next to the items and the empty state. Its button leads to the form
 * for a new bot without naming a strategy, whereas a tap on an item opens that strategy.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useCopyTradeStrategyList } from '@/community/strategies/strategy';
import { VButton } from '@/component/button/VButton';
import { Card } from '@/component/layout/Card';
import { PagedList } from '@/component/list/PagedList';
import { PageHeader } from '@/component/page/PageHeader';
import { StrategyItem } from './StrategyItem';

/**
 * Each entry is both the key of a translated text and the React key of its line, so entries must
 * differ. Their order is the order on screen. `as const` keeps the literal types, where a plain
 * array would widen them to `string`.
 */
const points = ['strategy_about_rule', 'strategy_about_alerts', 'strategy_about_copy'] as const;

/**
 * Takes no props and doesn't depend on the list's data.
 */
const Introduction = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <Card style={style.about}>
      <Text role="heading" style={style.title}>
        {st('strategy_about_title')}
      </Text>
      {points.map((point) => (
        <View key={point} style={style.point}>
          <View style={style.bullet} />
          <Text style={style.text}>{st(point)}</Text>
        </View>
      ))}
      <VButton
        text={st('strategy_copy')}
        onPress={() => navigate('CreateBotDetails', { botType: 'smart_copy' })}
        style={style.apply}
      />
    </Card>
  );
};

/** List of signal strategies, with an introduction. */
export default function StrategyAbout() {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.page}>
      <PageHeader title={st('strategy_title')} />
      <PagedList
        list={useCopyTradeStrategyList()}
        header={<Introduction />}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <StrategyItem strategy={item} />}
        emptyState={{ text: st('strategy_none'), drawing: 'candles' }}
      />
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  about: {
    margin: 16,
    marginTop: 8,
    padding: 16,
    gap: 8,
  },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  point: { flexDirection: 'row', gap: 8 },
  bullet: { width: 4, height: 4, marginTop: 8, borderRadius: 2, backgroundColor: t.secondarySub },
  text: { flex: 1, ...font.body, color: t.accentSub },
  apply: { marginTop: 4, minHeight: 40 },
}));
