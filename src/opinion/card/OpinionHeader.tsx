import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { SondUserFan } from '@/audience/SondUserFan';
import { Countdown } from '@/core/format/Countdown';
import type { OpinionRecord } from '@/core/records/opinions';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { SondCategroy } from '@/core/ui/SondCategroy';
import { Text } from '@/core/ui/Text';
import { PlainView } from '@/platform/plain';
import { BookmarkToggle, SondSettings, SondTime } from './headerControls';
import { OpinionOptions, type OptionsOverlay } from './OpinionOptions';
import type { HeaderSetting } from './cardSetting';

/** The author, place and audience of an opinion, and the button of its options menu. */
export function OpinionHeader({ opinion, ...setting }: HeaderSetting & { opinion: OpinionRecord }) {
  const [overlay, setOverlay] = useState<OptionsOverlay>();
  const { sourceFrom, isDetail, is_share_opinion } = setting;
  const place = opinion.sond_place_name;
  const hasPlace = !!place && place !== 'null' && place !== 'undefined';
  const hasToggle = isDetail || sourceFrom === 'Bookmark';
  const pollEnd = opinion.options?.length ? opinion.sond_finished_at : null;
  // Beside the bookmark toggle there is no space for the countdown: the name would be cut off.
  const pollEndBelow = hasToggle ? pollEnd : null;
  const audienceAndPollEnd = (
    <SondTime agora={opinion.agora} sond_diffusion={opinion.sond_diffusion} pollEnd={hasToggle ? null : pollEnd} />
  );
  const agoraChip = !!opinion.sond_group && !!opinion.agora && <SondCategroy agora={opinion.agora} />;
  return (
    <PlainView style={[styles.header, is_share_opinion && styles.framed, agoraChip && styles.overChip]}>
      <SondUserFan
        {...opinion.user}
        user_id={opinion.sond_user}
        sourceFrom={sourceFrom}
        besideNames={
          <>
            {hasToggle && <BookmarkToggle opinion={opinion} />}
            <SondSettings onPress={() => setOverlay('menu')} />
            {audienceAndPollEnd}
          </>
        }
        besideUsername={
          (hasPlace || !!pollEndBelow) && (
            <PlainView style={styles.line}>
              {hasPlace && <Place name={place} />}
              {!!pollEndBelow && <Countdown until={pollEndBelow} />}
            </PlainView>
          )
        }
      />
      {agoraChip}
      {overlay && <OpinionOptions opinion={opinion} setting={setting} overlay={overlay} setOverlay={setOverlay} />}
    </PlainView>
  );
}

function Place({ name }: { name: string }) {
  const { quiet } = useTheme();
  return (
    <>
      <Icon name="map-pin" size={12} color={quiet} style={styles.pin} />
      <Text type="note" color={quiet} numberOfLines={1} style={styles.placeName}>
        {name}
      </Text>
    </>
  );
}

const styles = StyleSheet.create({
  header: { paddingHorizontal: space.screenEdge, paddingVertical: space.m },
  framed: { paddingHorizontal: space.s },
  // The agora chip below has its own padding.
  overChip: { paddingBottom: 0 },
  line: {
    flex: 1, // the username keeps its width
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: space.xs,
    overflow: 'hidden',
  },
  pin: { flexShrink: 0 },
  placeName: { flexShrink: 1 },
});
