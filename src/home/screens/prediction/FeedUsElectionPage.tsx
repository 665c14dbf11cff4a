/*
 * Shows a single list with the prediction markets first and the user's orders after them. The
 * markets come from one shared query, and the order ids from the page's parameters. Each order's
 * card then loads its own data and gets the markets to look up its token. The footer, with buttons
 * to share and open the website, appears once a market has a web address.
 */
import Share from 'lucide-react-native/icons/share-2';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import { PageFooter } from '@/component/page/PageFooter';
import { PageHeader } from '@/component/page/PageHeader';
import { shareOrCopy } from '@/component/toast/shareOrCopy';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { FeedUsElectionHistoryPositionView } from './FeedUsElectionHistoryPositionView';
import { MarketCard } from './MarketCard';
import { type PredictMarket, predictMarkets } from './PredictOnChainAPI';

/**
 * The two kinds of row are told apart by the presence of `market`, so an order row must not get a
 * field of that name.
 */
type Row = { key: string } & ({ market: PredictMarket } | { orderId: string });

/**
 * One constant array as the default keeps the same reference across renders while there is no
 * data. Don't modify it, as it is shared.
 */
const noMarkets: PredictMarket[] = [];

/**
 * The order of the checks matters. A failed first load also has an empty list, and must be
 * reported as a failure, not as "no data". While loading, neither of the two is reported.
 */
const stateOf = (isLoading: boolean, hasFailed: boolean, isEmpty: boolean) => {
  if (isLoading) return RefreshState.HeaderRefreshing;
  if (hasFailed) return RefreshState.Failure;
  return isEmpty ? RefreshState.EmptyData : RefreshState.Idle;
};

/** Prediction markets and the user's orders. Shares are bought on the market's own website. */
export default function FeedUsElectionPage() {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // Comma-separated ids of the user's orders, passed by the link that opens the page.
  const { orders = '' } = useParams('FeedUsElectionPage') ?? {};
  const { data: markets = noMarkets, isLoading, error } = useQuery(predictMarkets);
  // Only markets count for the empty state, since orders aren't listed without them anyway.
  const refreshState = stateOf(isLoading, Boolean(error), !markets.length);
  // Skips blank pieces and repeated ids, keeping the order of first appearance: "a,,b,a" gives a
  // and b. A repeated id would otherwise produce two rows with the same key.
  const orderIds = [...new Set(orders.split(',').filter(Boolean))];
  // The prefix "order/" keeps the keys of orders apart from those of markets. A market without an
  // alias uses its index, so its key changes if it moves in the list.
  const rows: Row[] = [
    ...markets.map((market, index) => ({ key: market.conditionAlias ?? String(index), market })),
    // The name of an order's market isn't part of the order, so orders are only shown together with the markets.
    ...(markets.length ? orderIds.map((orderId) => ({ key: `order/${orderId}`, orderId })) : []),
  ];
  // All markets are on the same website.
  const url = markets.find((market) => market.url)?.url;
  // The heading of the orders is drawn inside the first order's row and isn't a row itself. With 2
  // markets and 3 orders, the row at index 2 carries it. Any other row put between markets and
  // orders would shift the index and make the heading vanish.
  return (
    <View style={style.page}>
      <PageHeader title={st('predict_page_title')} />
      <RefreshFlatList
        data={rows}
        refreshState={refreshState}
        error={error}
        onHeaderRefresh={() => queries.refresh(['prediction'])}
        keyExtractor={({ key }) => key}
        // The markets come first, so the row at `markets.length` is the first order.
        renderItem={({ item, index }) =>
          'market' in item ? (
            <MarketCard market={item.market} />
          ) : (
            <>
              {index === markets.length && (
                <Text role="heading" style={style.title}>
                  {st('predict_positions')}
                </Text>
              )}
              <FeedUsElectionHistoryPositionView orderId={item.orderId} markets={markets} />
            </>
          )
        }
      />
      {url !== undefined && (
        <PageFooter>
          <TouchableOpacity onPress={() => void shareOrCopy(url)} style={style.share}>
            <Share size={16} color={accent} />
            <Text style={style.shareText}>{st('common_share')}</Text>
          </TouchableOpacity>
          <VButton
            type={VButtonType.primary}
            text={st('predict_enter')}
            onPress={() => navigate('webview', { url, title: st('predict_page_title') })}
          />
        </PageFooter>
      )}
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  title: {
    marginHorizontal: 16,
    marginTop: 24,
    ...font.large,
    fontWeight: '600',
    color: t.accent,
  },
  share: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
  },
  shareText: { ...font.body, fontWeight: '600', color: t.accent },
}));
