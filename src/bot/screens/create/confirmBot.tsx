/*
 * Shows what a request will do in a sheet, and turns the user's reaction into one boolean. The
 * summary decides what appears: a card with the risk, the parts of the investment, rows of
 * parameters, notes, and terms to accept if the money is lent. The card and the rows are
 * coordinated, so that liquidation prices aren't listed twice. Confirming emits true; cancelling,
 * closing the sheet or going to the stop-loss field emits false, so callers can go ahead on true
 * alone.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import type { Observable } from 'rxjs';
import { loadTexts } from '@/base/texts/loadTexts';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { riskTexts } from '@/bot/create/risk';
import type { Summary } from '@/bot/create/summary';
import type { Person } from '@/community/people/person';
import { UserAvatar } from '@/community/views/UserAvatar';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { lazyView } from '@/component/loading/lazyView';
import { LinkRow } from '@/component/row/LinkRow';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { InvestmentParts } from './InvestmentParts';

/** Terms that the user must accept for bots that lend the investment. */
const { View: FixedConsent } = lazyView(
  async () => {
    // The texts are loaded together with the view, so that it has them when it first renders. Only
    // the module, the first result, is needed afterwards.
    const [view] = await Promise.all([import('@/earn/screens/fixed/FixedConsent'), loadTexts('earn')]);
    return view.FixedConsent;
  },
  { name: 'terms of a loan' },
);

/** Title and button of the sheet if it doesn't start a new bot. */
interface SheetTexts {
  title: string;
  action: string;
}

const PersonName = ({ face, name }: { face: Pick<Person, 'avatar'>; name?: string }) => {
  const style = useStyle(styles);
  return (
    <View style={style.named}>
      <UserAvatar person={{ ...face, isExpert: false }} size={20} />
      <Text style={style.name}>{name}</Text>
    </View>
  );
};

interface RiskProps {
  /**
   * Each text also serves as its React key, so no two may be equal.
   */
  texts: readonly string[];
  hasStopLoss: boolean;
  /** Leads to the field for the stop-loss, if there is one. */
  onSetStopLoss?: () => void;
}

/** What can end a leveraged bot with a loss. */
const RiskCard = ({ texts, hasStopLoss, onSetStopLoss }: RiskProps) => {
  const style = useStyle(styles);
  const st = useStr();
  const noStopLoss = st('bot_risk_no_stop');
  return (
    <View style={style.risk}>
      {texts.map((text) => (
        <Text key={text} style={[style.loss, texts.length > 1 && font.large]}>
          {text}
        </Text>
      ))}
      {!hasStopLoss &&
        (onSetStopLoss ? (
          <LinkRow role="button" text={noStopLoss} onPress={onSetStopLoss} style={style.link} />
        ) : (
          <Text style={style.noStopLoss}>{noStopLoss}</Text>
        ))}
    </View>
  );
};

interface Props {
  summary: Summary;
  sheetTexts?: SheetTexts;
  onCancel: () => void;
  onConfirm: () => void;
}

/** Confirmation sheet for new bots and for investments in running ones. */
const ConfirmSheet = ({ summary, sheetTexts, onCancel, onConfirm }: Props) => {
  const { rows, notes = [], isLent = false, risk, startPrice, setStopLoss } = summary;
  // Starts as false in each new sheet, so an earlier consent doesn't carry over. It only holds
  // back the button if `isLent` is set.
  const [isAgreed, setAgreed] = useState(false);
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  // Percentages in these texts count from `startPrice`: from 70,700, a liquidation at 64,045 is a
  // fall of 6,655, or 9.4%. Without a stop-loss, a bot that can never be liquidated has no texts.
  const risks = risk ? riskTexts(risk, startPrice, num) : [];
  // A stop-loss counts in either form, with prices or as a text such as "20%".
  const hasStopLoss = risk?.stopLoss !== undefined;
  // Without a stop-loss, the risk above the rows already contains the liquidation prices.
  const isLiquidationRepeated = risks.length > 0 && !hasStopLoss;
  // With a stop-loss, the card may name only that, such as 68,000 instead of a liquidation at
  // 64,045, so the liquidation rows stay.
  const visibleRows = isLiquidationRepeated ? rows.filter(({ about }) => about !== 'liquidation') : rows;
  return (
    <SheetFrame
      title={sheetTexts?.title ?? st('bot_grid_confirm_title')}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        {
          text: sheetTexts?.action ?? st('bot_grid_confirm_start'),
          disabled: isLent && !isAgreed,
          onPress: onConfirm,
        },
      ]}
    >
      {risk && (risks.length > 0 || !hasStopLoss) && (
        <RiskCard
          texts={risks}
          hasStopLoss={hasStopLoss}
          onSetStopLoss={
            setStopLoss &&
            (() => {
              // Cancelling comes first, so that false is emitted before the form turns to its
              // stop-loss. In the other order, the form would react while this question is still
              // open.
              onCancel();
              setStopLoss();
            })
          }
        />
      )}
      <InvestmentParts parts={summary.parts} />
      <ParamsList
        omitEmpty
        data={visibleRows.map(({ face, ...row }) =>
          face ? { ...row, value: <PersonName face={face} name={row.value} /> } : row,
        )}
      />
      <View style={style.notes}>
        {notes.map((note) => (
          <Text key={note} style={style.note}>
            {note}
          </Text>
        ))}
      </View>
      {isLent && <FixedConsent isAgreed={isAgreed} onAgree={setAgreed} />}
    </SheetFrame>
  );
};

/** Shows the summary of a request. Emits true if the user confirms it, and false if they leave the sheet. */
export const confirmBot = (summary: Summary, sheetTexts?: SheetTexts): Observable<boolean> =>
  showQuestion<boolean>(
    presentInSheet(),
    ({ answerWith, close }) => (
      <ConfirmSheet summary={summary} sheetTexts={sheetTexts} onCancel={close} onConfirm={answerWith(true)} />
    ),
    { answerIfClosed: false },
  );

/**
 * The components above read these styles only while rendering, when the module has been evaluated,
 * so the constant can come after them.
 */
const styles = createStyles((t) => ({
  risk: { gap: 4, marginBottom: 16, padding: 16, borderRadius: corner.card, backgroundColor: t.fill },
  link: { marginBottom: -12 },
  noStopLoss: { ...font.body, color: t.accent },
  loss: { ...font.title, fontWeight: '600', color: t.accent },
  notes: { marginTop: 8, gap: 8 },
  named: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  note: { ...font.label, color: t.secondary },
}));
