import { useStr } from '@/base/texts/translate';
import type { BoardBalance, BoardTransfer } from '@/card/money/transferBoard';
import { spotSourceId } from '@/card/terms';
import { useChoice } from '@/component/form/FormScope';

interface Options {
  card: BoardBalance;
  /** Accounts from which money can be transferred to the card. */
  sources: readonly BoardBalance[];
  /** Initial direction. */
  direction: BoardTransfer['direction'];
  /** The user can't change the direction. */
  isOneWay: boolean;
}

/** The two accounts of a transfer, as selected by the user. One of them is always the user's payment card. */
export const useTransferAccounts = ({ card, sources, direction, isOneWay }: Options) => {
  const st = useStr();
  const [chosenDirection, setDirection] = useChoice('direction', direction);
  const isToCard = (isOneWay ? direction : chosenDirection) === 'IN';

  // The spot account without its balance, which is in `sources` if the account can pay for the card.
  const spot: BoardBalance = {
    key: spotSourceId,
    name: st('card_source_spot'),
    coin: card.coin,
    free: 'NaN',
  };
  const [selectedSource, selectSource] = useChoice<BoardBalance | undefined>('source', undefined);
  const initialOrSelected = selectedSource ?? spot;
  const offeredSource = sources.find(({ key }) => key === initialOrSelected.key);
  // A source that is no longer offered stays selected without a balance, so that no other one replaces it unnoticed.
  const source = offeredSource ?? { ...initialOrSelected, free: 'NaN' };
  return {
    isToCard,
    /** The account that pays for transfers to the card. Not used for transfers from the card. */
    source,
    isSourceOffered: offeredSource !== undefined,
    selectSource,
    payingAccount: isToCard ? source : card,
    // Money from the card always goes to the spot account.
    receiver: isToCard ? card : spot,
    turnAround: () => setDirection(isToCard ? 'OUT' : 'IN'),
  };
};
