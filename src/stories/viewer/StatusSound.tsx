import { useEffect, useEffectEvent, useState } from 'react';
import { sourceOf } from '@/core/media/cachingFileAsync';
import type { Story } from '@/core/records/stories';
import { color } from '@/core/theme/color';
import { Icon } from '@/core/ui/Icon';
import { Spinner } from '@/core/ui/Spinner';
import { useInLanguage } from '@/i18n/i18n';
import { openSound, type Sound, type SoundStatus } from '@/platform/sound';
import { CantPlay } from './CantPlay';
import type { StoryClock } from './StoryClock';

type Phase = 'loading' | 'heard' | 'failed';

/** A story's sound, which plays and pauses with the clock. */
export function StatusSound({ story, uri, clock }: { story: Story; uri: string; clock: StoryClock }) {
  const inLanguage = useInLanguage();
  const [phase, setPhase] = useState<Phase>('loading');

  const giveUp = useEffectEvent(() => {
    if (phase === 'failed') return; // the player tells it again and again
    setPhase('failed');
    clock.giveUp(story);
  });

  useEffect(() => {
    let sound: Sound | undefined;
    let isGone = false;
    clock.setLoading(story, true);
    const follow = () => {
      const { loaded = false, atMs = 0, lengthMs = 0 } = sound?.status() ?? {};
      if (!loaded) return;
      const hasEnded = lengthMs > 0 && atMs >= lengthMs; // a short one is heard once, whatever pauses the rest of its time
      if (!clock.state().isPlaying) sound?.pause();
      else if (!hasEnded) sound?.play();
    };
    const load = async () => {
      const source = await sourceOf(uri);
      if (isGone) return;
      sound = openSound(source);
      let isHeard = false;
      const hear = ({ loaded, failed, buffering, lengthMs }: SoundStatus) => {
        if (failed) return giveUp();
        if (!loaded) return;
        clock.setLength(story, lengthMs);
        clock.setLoading(story, buffering);
        if (isHeard) return;
        isHeard = true;
        setPhase('heard');
        follow();
      };
      sound.onStatus(hear);
      hear(sound.status());
    };
    load().catch(() => !isGone && giveUp());
    const unfollow = clock.onChange(follow);
    return () => {
      isGone = true;
      unfollow();
      sound?.release();
    };
  }, [uri, clock, story]);

  if (phase === 'loading')
    return (
      <Spinner label={inLanguage('Chargement de l’audio', 'Loading the audio')} size="large" color={color.white} />
    );
  return (
    <>
      <Icon set="Ionicons" name={phase === 'failed' ? 'volume-mute' : 'volume-high'} size={40} color={color.white} />
      {phase === 'failed' && (
        <CantPlay text={inLanguage("L'audio ne peut pas être lu.", 'The audio cannot be played.')} />
      )}
    </>
  );
}
