import { View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FullScreenLoading } from '@/component/loading/LoadingView';
import { PageHeader } from '@/component/page/PageHeader';
import { useFavouritePairs, useSymbolsFavored } from '@/market/screens/favourites/favouritePairs';
import { FavouritesEditor } from './FavouritesEditor';

/** Page for reordering and removing favourites. */
export default function EditFavSymbolsRankPage() {
  const st = useStr();
  const style = useStyle(styles);
  // How the list of favourites is sorted at present. While it is sorted by a column, such as the price, the user's own order would
  // have no effect, so the editor saves only removals.
  const { sortMethod, sortKey } = useParams('EditFavSymbolsRankPage') ?? {};
  const favourites = useFavouritePairs();
  // `favourites` is also empty while loading.
  const isLoaded = useSymbolsFavored() !== undefined;
  return (
    <View style={style.page}>
      <PageHeader title={st('market_fav_arrange')} />
      {isLoaded ? (
        <FavouritesEditor favourites={favourites} sortMethod={sortMethod} sortKey={sortKey} />
      ) : (
        <FullScreenLoading />
      )}
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
}));
