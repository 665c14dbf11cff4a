import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { SignedInOnly } from '@/account/views/SignedInOnly';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { appSheet } from '@/component/sheet/appSheet';
import { CheckItemSheet } from '@/component/sheet/CheckItemSheet';
import { PageHeader } from '@/component/view/PageHeader';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useCoinChangedStatus, useCoinOverViewData } from '../../journal/costPrices';
import { useCoinBizTypes, useCoinJournalData } from '../../journal/journalLists';
import { RecordList, RecordRow } from '../history/RecordList';
import { showCostPriceSheet } from './CostPriceSheet';

const CostPrice = ({ coin, displayCoin }: { coin: string; displayCoin: string }) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const [, costPrice] = useCoinOverViewData(coin);
  const { loading, isFailed } = useCoinChangedStatus(coin, true);
  return (
    <View style={style.cost}>
      <TouchableOpacity onPress={() => navigate('SpotCoinPriceChangePage', { coin })} style={style.price}>
        <Text style={style.note}>{$st('journal_cost')}</Text>
        <Text style={style.figure}>{costPrice ? $num(costPrice, { coin: 'USDT', precision: 8 }) : '--'}</Text>
        {(loading || isFailed) && (
          <Text role="status" style={[style.note, isFailed && style.wrong]}>
            {$st(isFailed ? 'journal_cost_failed' : 'journal_cost_pending')}
          </Text>
        )}
      </TouchableOpacity>
      <TouchableOpacity onPress={() => showCostPriceSheet(coin, displayCoin)} style={style.edit}>
        <Text style={style.editText}>{$st('journal_cost_edit')}</Text>
      </TouchableOpacity>
    </View>
  );
};

const all = '';

const Journal = ({
  coin,
  displayCoin,
  initType,
}: {
  coin: string;
  displayCoin: string;
  initType: string;
}) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const theme = useTheme();
  const { year_minute } = useDateFormatter();
  const [type, setType] = useState(initType);
  const { bizTypes = [] } = useCoinBizTypes(true);
  const pages = useCoinJournalData({ coin, ...(type !== all && { biz_type: type }) }, true);
  const nameOf = (id: string) => bizTypes.find((known) => known.id === id)?.title ?? id;
  const choose = () =>
    appSheet.push({
      snapPoints: ['60%'],
      content: (
        <CheckItemSheet
          theme={theme}
          title={$st('journal_type')}
          itemList={[{ id: all, title: $st('journal_type_all') }, ...bizTypes]}
          checkedId={type}
          onCheck={({ id }) => {
            setType(id);
            appSheet.dismiss();
          }}
          onClose={() => appSheet.dismiss()}
        />
      ),
    });
  return (
    <>
      {coin !== 'USDT' && <CostPrice coin={coin} displayCoin={displayCoin} />}
      <TouchableOpacity onPress={choose} style={style.filter}>
        <Text style={style.note}>
          {type === all ? $st('journal_type_all') : type.split(',').map(nameOf).join(', ')}
        </Text>
        <ChevronDown size={16} color={theme.secondary} />
      </TouchableOpacity>
      <RecordList
        pages={pages}
        keyOf={({ id }) => id}
        draw={({ type: kind, time, amount, balance }) => (
          <RecordRow
            title={nameOf(kind)}
            note={year_minute(time)}
            amount={$num(amount, { sign: 'always' })}
            amountNote={$st('journal_balance', { amount: balance === undefined ? '--' : $num(balance) })}
          />
        )}
      />
    </>
  );
};

/** Everything that has changed how much of a coin the user has. */
export default function SpotCoinJournalPage() {
  const { $st } = useTranslators();
  const { coin = 'USDT', displayCoin, initType = all } = useParams('SpotCoinJournalPage') ?? {};
  const name = displayCoin ?? SymbolDataProvider.getCoinDisplay(coin);
  return (
    <View style={useStyle(styles).page}>
      <PageHeader title={$st('journal_title', { coin: name })} />
      <SignedInOnly>
        <Journal coin={coin} displayCoin={name} initType={initType} />
      </SignedInOnly>
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  cost: {
    flexDirection: 'row',
    alignItems: 'center',
    marginHorizontal: 16,
    marginTop: 8,
    paddingStart: 16,
    borderRadius: 12,
    backgroundColor: t.bgInfo,
  },
  price: { flex: 1, paddingVertical: 12, gap: 2 },
  figure: {
    fontSize: 16,
    lineHeight: 22,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  edit: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 16 },
  editText: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
  note: { flexShrink: 1, fontSize: 12, lineHeight: 16, color: t.secondary },
  wrong: { color: t.error },
  filter: {
    minHeight: 44,
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 16,
  },
}));
