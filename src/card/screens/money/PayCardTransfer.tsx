import History from 'lucide-react-native/icons/history';
import { View } from 'react-native';
import { currentForm } from '@/base/route/currentForm';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { cardDisplayName } from '@/card/cardDisplayName';
import { changeCard } from '@/card/changeCard';
import { canReceiveMoney } from '@/card/kinds';
import type { BoardBalance, BoardTransfer } from '@/card/money/transferBoard';
import { arbitrageProduct, useGetAutoTransferConfigList } from '@/card/money/transferSources';
import { StatusNotice } from '@/card/screens/overview/StatusNotice';
import { spotSourceId } from '@/card/terms';
import type { Card, CardTransfer } from '@/card/terms';
import { useCardBalance } from '@/card/useCards';
import { CardFace } from '@/card/views/CardFace';
import { type ChangeOutcome, mayHaveSucceeded, reportOutcome } from '@/change/reportOutcome';
import { withoutTopUp } from '@/change/withoutTopUp';
import { FormScope } from '@/component/form/FormScope';
import { NavigationRight } from '@/component/header/navigationParts';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { checkDisplayedTerms } from '@/earn/money/displayedTerms';
import { StakingModuleTag } from '@/earn/terms';
import { queries } from '@/network/query/queries';
import { useCoinBalance } from '@/wallet/balances/balanceHooks';
import { UnansweredNotice } from '@/wallet/views/UnansweredNotice';
import { amountText } from '@/wallet/withdrawal/amount';
import { OwnerPage } from './OwnerPage';
import { TransferBoardView } from './TransferBoardView';

/** Cancels the padding of the page, as the notice has its own. */
const fullWidth = { marginHorizontal: -16 };

// Users can top up a card from several sources: the spot account, and earn products in which they have invested. Transfers from the
// card always go to the spot account.

/** Checks that an earn product still has the terms that the user has seen. Undefined for the spot account, which has none. */
const termsCheckOf = (product_id: string) => {
  const product = queries.read(arbitrageProduct(product_id));
  if (!product) return undefined;
  return () =>
    checkDisplayedTerms({
      tag: StakingModuleTag.fsArbitrageV2,
      displayedProduct: product,
      redemptions: [product],
    });
};

const openTransfers = (card_id: string) => navigate('PayCardTransferHistory', { card_id });

interface Props {
  card: Card;
  direction?: BoardTransfer['direction'];
}

const Transfer = ({ card, direction }: Props) => {
  const st = useStr();
  const { list, loading, error, refresh } = useGetAutoTransferConfigList(card.issuer);
  const { balance } = useCardBalance(card);
  // The sources already contain their balances. This one is only loaded if one of them is unknown ("NaN").
  const spot = useCoinBalance('USDT', list?.some(({ free }) => free === 'NaN') ?? false);
  const isOutOnly = !canReceiveMoney(card);
  if (!list && !loading && !isOutOnly)
    return <PageLoadingOrError isLoading={false} error={error} onRetry={refresh} />;

  const { card_id, issuer } = card;
  const lockKey = `card/${card_id}`;
  const cardBalance: BoardBalance = {
    key: card_id,
    name: cardDisplayName(card, st),
    coin: balance?.coin ?? 'USDT',
    free: balance?.free ?? 'NaN',
    frozen: balance?.frozen,
  };
  const sources = (list ?? []).map((source): BoardBalance => {
    const { product_id: key, name, coin } = source;
    const free =
      source.free === 'NaN' && key === spotSourceId ? String(spot?.available ?? 'NaN') : source.free;
    return { key, name, coin, free, source };
  });

  /** The data that is sent. After a lost response, the same data identifies a retry. */
  const choiceOf = (transfer: BoardTransfer) => {
    const { coin, amount } = transfer;
    const choice = { card: { card_id, issuer }, coin, amount };
    return transfer.direction === 'IN' ? { ...choice, product_id: transfer.product_id } : choice;
  };
  const submitTransfer = async (transfer: BoardTransfer) => {
    const form = currentForm();
    const { coin, to } = transfer;
    const choice = choiceOf(transfer);
    const isFromSpot = transfer.direction === 'IN' && transfer.product_id === spotSourceId;
    // The final amount is only known after completion, as an earn product deducts a fee for the early withdrawal.
    const reportTransfer = (outcome: ChangeOutcome<CardTransfer>) => {
      const reply = outcome.status === 'accepted' ? outcome.reply : undefined;
      const text =
        reply?.status === 'SUCCESS'
          ? st('card_moved', { amount: `${amountText(reply.amount)} ${coin}`, account: to })
          : st('word_on_its_way');
      // If the balance is too low, the error offers a deposit. That only helps if the spot account pays.
      const reportedOutcome = isFromSpot ? outcome : withoutTopUp(outcome);
      reportOutcome(text)(reportedOutcome);
    };
    const outcome =
      'product_id' in choice
        ? await changeCard('moveIn', choice, {
            onOutcome: reportTransfer,
            check: termsCheckOf(choice.product_id),
          })
        : await changeCard('moveOut', choice, { onOutcome: reportTransfer });
    // Leave the form, so that a second tap can't send the transfer again.
    if (mayHaveSucceeded(outcome)) form.leave();
  };

  return (
    <TransferBoardView
      // Restarts the form if the card is blocked or cancelled meanwhile, as only transfers from the card are then possible.
      key={String(isOutOnly)}
      card={cardBalance}
      sources={sources}
      direction={isOutOnly ? 'OUT' : direction}
      isOneWay={isOutOnly}
      lockKey={lockKey}
      choiceOf={choiceOf}
      onTransfer={submitTransfer}
    >
      <UnansweredNotice
        lockKey={lockKey}
        // Stands for "card.moveIn" and "card.moveOut".
        kind="card.move"
        history={() => openTransfers(card_id)}
      />
      <View style={{ alignItems: 'center', paddingBottom: 4 }}>
        <CardFace card={card} width={220} />
      </View>
      {isOutOnly && (
        <View style={fullWidth}>
          <StatusNotice card={card} />
        </View>
      )}
    </TransferBoardView>
  );
};

/** Transfers money to a card, or back to the spot account. */
export default function PayCardTransfer() {
  const st = useStr();
  const { accent } = useTheme();
  const { card_id, direction } = useParams('PayCardTransfer') ?? {};
  return (
    <OwnerPage
      isForCancelled
      title={st('word_transfer')}
      card_id={card_id}
      end={
        card_id !== undefined && (
          <NavigationRight
            icon={<History size={20} color={accent} />}
            label={st('card_transfers_title')}
            onPress={() => openTransfers(card_id)}
            style={{ width: 48 }}
          />
        )
      }
    >
      {(card) => (
        <FormScope subject={card.card_id}>
          <Transfer card={card} direction={direction} />
        </FormScope>
      )}
    </OwnerPage>
  );
}
