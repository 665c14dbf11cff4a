/*
 * Lists the coins by letter, with a search, and passes on the one the user picks. It works in two
 * ways: opened on its own, it goes forward to the address page; opened from that page, it hands
 * the coin back through the `changeCoin` parameter and closes. The list needs the rows of all
 * chains, which it reduces to one row per coin after noting which coins are open.
 */
import BookOpen from 'lucide-react-native/icons/book-open';
import { Text, View } from 'react-native';
import { goBack, navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { createSearchHistory } from '@/base/store/searchHistory';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { useQuery } from '@/network/query/useQuery';
import { report } from '@/network/report/analytics';
import { chainCoins, oneRowPerCoin } from '@/wallet/coins/chainCoins';
import { dataLetterSort } from '@/wallet/coins/letterSections';
import { toMaintainPage } from '@/wallet/notices/maintenance';
import { SearchableLetterList } from '@/wallet/views/SearchableLetterList';
import { SearchHistory } from '@/wallet/views/SearchHistory';
import { CoinRow } from './CoinRow';
import { DepositFrame } from './DepositFrame';

/**
 * Created once for the module, so the searches that `CoinList` adds are the ones that
 * `SearchHistory` is given to show.
 */
const searches = createSearchHistory('KEY_DEPOSIT_COIN_SEARCH_HISTORY');

/** Link to a guide for the first deposit. */
const Guide = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // Serves both as the parameters of the web page and as the source of the text in the card, so
  // the two titles match. The host is read on each render rather than once at load.
  const guide = { url: `${getHostConfig().webHost}/faq`, title: st('deposit_guide_title') };
  return (
    <View style={style.guide}>
      <BookOpen size={24} color={secondary} />
      <Text style={style.guideText}>{guide.title}</Text>
      <TouchableOpacity hitSlop={6} onPress={() => navigate('webview', guide)} style={style.pill}>
        <Text style={style.pillText}>{st('deposit_guide_open')}</Text>
      </TouchableOpacity>
    </View>
  );
};

const SupportLink = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <TouchableOpacity onPress={() => navigate('CustomSupport')} style={style.support}>
      <Text style={style.small}>{st('deposit_coin_missing')}</Text>
      <Text style={style.pillText}>{st('dw_warning_contact')}</Text>
    </TouchableOpacity>
  );
};

/**
 * Separate from the page so that it renders inside `DepositFrame`, and its coins are queried only
 * if the frame shows its children.
 */
const CoinList = () => {
  const st = useStr();
  const { changeCoin } = useParams('Deposit') ?? {};
  const coinsQuery = useQuery(chainCoins);
  const { data: rows } = coinsQuery;
  // Tests for rows, not for an error: once there are rows, the list stays, even if a later refresh
  // fails.
  if (!rows) return <PageLoadingOrError query={coinsQuery} />;

  // Coins have one row per chain, and are open if one of their chains accepts deposits.
  const openCoins = new Set(rows.filter((row) => row.deposit_enabled).map(({ coinName }) => coinName));
  // `openCoins` has to be built from all rows, before this reduction. If USDT is closed on one
  // chain and open on another, the single row kept for it could be the closed one, and the coin
  // would wrongly be marked as closed.
  const [sections] = dataLetterSort(oneRowPerCoin(rows), 'display_name');
  // The choice is reported first, so both ways of leaving the page are counted.
  const selectCoin = (coinName: string, isSearchResult: boolean) => {
    report('deposit_currency_switch', { value: coinName });
    // Only the page of a deposit address passes `changeCoin`, to select another coin. Only these searches are saved.
    if (typeof changeCoin !== 'function') {
      navigate('DepositInfoDisplayPage', { currentCoinName: coinName });
      return;
    }
    // A coin picked from the plain letter list isn't a search, so it isn't added.
    if (isSearchResult) searches.add(coinName);
    // The callback sets the parameter of the address page underneath, and only then does this page
    // close. The new coin name is also the `key` of the content there, so that content starts
    // afresh with a chain of the new coin.
    changeCoin(coinName);
    goBack();
  };
  // With no open coin at all, the header explains that deposits are unavailable instead of
  // offering the guide. Closed coins remain in the list with a label, and still get an `onPress`.
  // The recommendation of USDT is left out of search results.
  return (
    <SearchableLetterList
      sections={sections}
      wordsOf={({ display_name, coinName, fullName }) => [display_name, coinName, fullName]}
      hint={st('deposit_search')}
      noneText={st('deposit_search_none')}
      suggest={(search) => (
        <SearchHistory searches={searches} onPick={search} style={{ paddingHorizontal: 16 }} />
      )}
      header={
        openCoins.size ? (
          <Guide />
        ) : (
          <HorizontalTips
            text={st('deposit_unavailable')}
            buttonText={st('deposit_unavailable_more')}
            onButtonPress={toMaintainPage}
            style={{ marginHorizontal: 16 }}
          />
        )
      }
      footer={<SupportLink />}
      renderRow={(row, { isSearchResult }) => (
        <CoinRow
          item={row}
          tag={
            row.coinName === 'USDT' && !isSearchResult ? st('deposit_select_coin_recommend_coin') : undefined
          }
          state={openCoins.has(row.coinName) ? undefined : st('deposit_closed')}
          onPress={() => selectCoin(row.coinName, isSearchResult)}
        />
      )}
    />
  );
};

/** Selects the coin to deposit. */
export default function DepositPage() {
  return (
    <DepositFrame title={useStr()('deposit_select_coin')}>
      <CoinList />
    </DepositFrame>
  );
}

/**
 * `guideText` takes the free width with `flex: 1`, so a long title wraps instead of pushing the
 * button out of the card.
 */
const styles = createStyles((t) => ({
  small: { ...font.label, color: t.secondary },
  guide: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 16,
    marginTop: 4,
    padding: 12,
    borderRadius: corner.card,
    backgroundColor: t.bgInfo,
  },
  guideText: { flex: 1, ...font.label, color: t.secondary },
  pill: {
    minHeight: 32,
    paddingHorizontal: 12,
    borderRadius: 16,
    justifyContent: 'center',
    backgroundColor: t.raised,
  },
  pillText: { ...font.label, fontWeight: '600', color: t.accent },
  support: { minHeight: 44, alignItems: 'center', justifyContent: 'center', gap: 4, paddingTop: 24 },
}));
