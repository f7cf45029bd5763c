import { CopyButton } from '@/components/blocks/CopyButton';
import { confirm } from '@/components/dialogs';
import { FieldInput, FieldRow, FieldText, FormCard } from '@/components/forms';
import { Modal, Toast } from '@/core/overlay';
import { toviLog } from '@/core/journal/report';
import { t } from '@/core/texts';
import { useUser } from '@/core/rights/user';
import { Glyph } from '@/kit/base/Glyph';
import { Press } from '@/kit/base/Press';
import { gray_tip_text } from '@/kit/constants';
import { useOpen } from '../open/counting';
import type { Complaint, Doc, HeaderRow } from '../kind';
import type { OpenDocument } from '../open/open';

interface Props<D extends Doc> {
  rows: HeaderRow<D>[];
  open: OpenDocument<D>;
  editable: boolean;
  complaint?: Complaint;
}
/** The header of a document that is written: a row draws again when its own value changes. */
export function HeaderCard<D extends Doc>({ rows, open, editable, complaint }: Props<D>) {
  const no = useOpen(open, ({ doc }) => doc.order_no);
  // As one text: it stays the same while the same rows are there.
  const shown = useOpen(open, ({ doc }) =>
    rows
      .filter(({ when }) => when?.(doc) ?? true)
      .map(({ label }) => label)
      .join(),
  ).split(',');
  return (
    <FormCard>
      {Boolean(no) && <NumberRow no={no ?? ''} />}
      {rows
        .filter(({ label }) => shown.includes(label))
        .map((row) => (
          <Header
            key={row.label}
            row={row}
            open={open}
            editable={editable}
            divider={row.label !== shown.at(-1)}
            error={complaint?.row === row.label ? complaint.text : undefined}
          />
        ))}
    </FormCard>
  );
}

const NumberRow = ({ no }: { no: string }) => (
  <FieldRow label={t('order_no')} fixed after={<CopyButton value={no} />}>
    <FieldText text={no} />
  </FieldRow>
);

interface HeaderProps<D extends Doc> extends Omit<Props<D>, 'rows' | 'complaint'> {
  row: HeaderRow<D>;
  divider: boolean;
  error?: string;
}
function Header<D extends Doc>({ row, open, editable, divider, error }: HeaderProps<D>) {
  const user = useUser();
  const { label, show, choose, enter, log } = row;
  const value = useOpen(open, ({ doc }) => show(doc));
  const fixed = useOpen(open, ({ doc }) => !editable || (row.fixed?.(doc) ?? !(choose || enter)));
  const note = useOpen(open, ({ doc }) => row.note?.(doc));
  const press = async () => {
    const { doc } = open.get();
    const question = row.ask?.(doc);
    if (question && !(await confirm([question]))) return;
    const rule = await choose?.(doc, user);
    if (!rule) return;
    const before = show(open.get().doc);
    open.change((now) => {
      const next = rule(now);
      if (typeof next !== 'string') return next;
      Toast.fail(next);
      return now;
    });
    const after = show(open.get().doc);
    if (log && after !== before) toviLog(`${log}改为${after ?? ''}`);
  };
  const frame = {
    label: t(label),
    labelWidth: 'auto' as const,
    required: row.required?.(user),
    fixed,
    divider,
    error,
    labelExtra: note ? (
      <Press aria-label={note} hitSlop={13} onPress={() => Modal.alert(t('alert'), note)}>
        <Glyph name="info-circle" color={gray_tip_text} />
      </Press>
    ) : undefined,
  };
  const shows = value && value !== '0' ? row.look : undefined;
  const hint = fixed ? '-' : t(row.placeholder ?? (enter ? 'please_input_remark' : 'please_select'));
  if (enter && !fixed)
    return (
      <FieldInput
        {...frame}
        input={{
          value,
          placeholder: hint,
          multiline: true,
          maxLength: 100,
          onChangeText: (typed) => open.change((now) => enter(now, typed)),
        }}
      />
    );
  return (
    <FieldRow
      {...frame}
      onPress={fixed ? shows && (() => shows(open.get().doc)) : () => void press()}
      arrow={!fixed || Boolean(shows)}
    >
      <FieldText text={value} hint={hint} />
    </FieldRow>
  );
}
