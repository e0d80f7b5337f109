import { useClock } from '@/core/format/clock';
import { shortAge } from '@/core/format/dates';
import { Text } from '@/core/ui/Text';

/** The age of a comment. It updates as time passes. */
export function CommentDate({ com_date_created }: { com_date_created: string }) {
  const age = useClock((now) => shortAge(com_date_created, now));
  return (
    <Text size={11} weight="700">
      {age}
    </Text>
  );
}
