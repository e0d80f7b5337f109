/*
 * Draws a development page that tries the media components with real samples from the server and
 * with files the user picks or takes. Media loads one video and a few pictures, then hands them to
 * the tiles, the player in place and the full viewers. Sources works apart from that query: its
 * camera and gallery samples put their result in one shared state, and the latest file is drawn
 * below them. Tiles serves both halves, so server records and local files go through the same
 * layout.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { loadPage } from '@/core/api/pages';
import { Camera, defaultCameraSettings } from '@/core/media/camera/Camera';
import { ModalCamera } from '@/core/media/camera/ModalCamera';
import { fileKind } from '@/core/media/fileKinds';
import { durationLabel } from '@/core/media/tiles/durationLabel';
import { PlayButton } from '@/core/media/tiles/PlayButton';
import { SondAttachment } from '@/core/media/tiles/SondAttachment';
import type { MediaItem } from '@/core/media/tiles/tile';
import { PictureViewer } from '@/core/media/viewer/PictureViewer';
import { VideoPlayer } from '@/core/media/viewer/VideoPlayer';
import { VideoViewer } from '@/core/media/viewer/VideoViewer';
import type { OpinionRecord } from '@/core/records/opinions';
import { radius, space, wp } from '@/core/theme/size';
import { background_opinion } from '@/core/ui/assets';
import { FailedState } from '@/core/ui/FailedState';
import { Loading } from '@/core/ui/Loading';
import { Picture } from '@/core/ui/Picture';
import { showFailure } from '@/core/ui/showFailure';
import { Text } from '@/core/ui/Text';
import { text } from '@/i18n/i18n';
import type { MediaFile } from '@/platform/mediaFile';
import { pickMedia } from '@/platform/picker';
import { OpenButton } from './OpenButton';
import { Section } from './Section';
import { ModalGallery } from './unused/ModalGallery';

/**
 * Takes its samples from the first page of clips. Without a video it throws, which the query in
 * Media turns into isError and thus FailedState.
 */
async function loadSamples() {
  const { data } = await loadPage<OpinionRecord>('api/v2/opinion/opinion-clips', 'opinions', 1);
  const video = data.find(({ sond_type }) => sond_type === 'video');
  if (!video) throw new Error('There is no video among the clips.');
  // Keeps at most three pictures, in server order. None at all is accepted, and the tiles then
  // show the video alone.
  return { video, pictures: data.filter(({ sond_type }) => sond_type === 'image').slice(0, 3) };
}

export function Media() {
  const { data, isError, refetch } = useQuery({ queryKey: ['dev', 'media'], queryFn: loadSamples });
  // Data is tested before the error, so samples that are already loaded stay on screen if a later
  // refetch fails.
  if (!data) return isError ? <FailedState onRetry={refetch} /> : <Loading />;
  const { pictures, video } = data;
  const film = video.sond_picture ?? '';
  // Swaps whatever follows the last slash, so the folder stays real and just the file is absent:
  // "clips/7/one.mp4" becomes "clips/7/gone". The samples below append .jpg or .mp4 to it.
  const missingFile = film.replace(/[^/]*$/, 'gone');

  return (
    <>
      <Section title="SondAttachment">
        <Tiles items={[...pictures, video]} />
      </Section>
      <Section title="A video without thumbnail; a picture and a video that were deleted">
        <Tiles
          columns={3}
          items={[
            { ...video, sond_thumbnail: null, sond_duration: 75.9 },
            { sond_type: 'image', sond_picture: `${missingFile}.jpg` },
            { sond_type: 'video', sond_picture: `${missingFile}.mp4` },
          ]}
        />
      </Section>
      <Section title="VideoPlayer">
        <InlineVideo video={video} />
      </Section>
      <Section title="Viewers">
        <OpenButton title="Pictures with a caption">
          {(open, close) =>
            open && <PictureViewer pictures={urisOf(pictures)} caption={video.sond_caption} onClose={close} />
          }
        </OpenButton>
        <OpenButton title="No picture">
          {(open, close) =>
            open && (
              <PictureViewer
                pictures={[{ uri: null, placeholder: background_opinion }]}
                entrance="fade"
                onClose={close}
              />
            )
          }
        </OpenButton>
        <OpenButton title="VideoViewer">
          {(open, close) => open && <VideoViewer uri={film} onClose={close} />}
        </OpenButton>
      </Section>
      <Sources />
    </>
  );
}

/**
 * Videos are dropped because the result feeds picture viewers. A list with just a video therefore
 * gives an empty array.
 */
const urisOf = (items: MediaItem[]) =>
  items.filter(({ sond_type }) => sond_type === 'image').map(({ sond_picture }) => ({ uri: sond_picture }));

/**
 * Lays out square tiles in wrapping rows. The index can serve as key because the samples don't
 * change order, and some of them have no id.
 */
function Tiles({ items, columns = 2 }: { items: MediaItem[]; columns?: number }) {
  // Takes the page margins off the window width, then shares the rest. With a width of 390 and a
  // margin of 16, two columns give floor(358 / 2) - 1 = 178 and three give 118. The spare pixel
  // per column keeps a row from being too wide, which would wrap its last tile.
  const side = Math.floor((useWindowDimensions().width - 2 * space.l) / columns) - 1;
  return (
    <View style={styles.tiles}>
      {items.map((item, index) => (
        <SondAttachment
          key={index}
          attachment={item}
          attachments={urisOf(items)}
          width={side}
          height={side}
          style={styles.corners}
        />
      ))}
    </View>
  );
}

function InlineVideo({ video }: { video: OpinionRecord }) {
  // Nothing sets this back to false, so once started the player stays until the section unmounts.
  const [isStarted, setStarted] = useState(false);
  if (isStarted) return <VideoPlayer uri={video.sond_picture ?? ''} loop style={[styles.film, styles.corners]} />;
  return (
    <View testID="in-place" style={styles.film}>
      <Picture
        uri={video.sond_thumbnail}
        label=""
        ratio="fromStyle"
        style={[StyleSheet.absoluteFill, styles.corners]}
      />
      <PlayButton size={35} duration={durationLabel(video.sond_duration)} onPress={() => setStarted(true)} />
    </View>
  );
}

/**
 * Whichever way a file arrives, it replaces the one before it in `file`.
 */
function Sources() {
  const [file, setFile] = useState<MediaFile | null>(null);
  // Held here and not in a camera, so that the settings outlast a closed camera and carry over to
  // the other one.
  const [settings, setSettings] = useState(defaultCameraSettings);
  // This camera has its own flag because it opens as the gallery closes, so it can't depend on the
  // gallery's OpenButton.
  const [isFilming, setFilming] = useState(false);
  // The failure is handled inside the chain, so the promise still resolves and the caller's
  // `then(close)` closes the gallery after a failed pick too.
  const pick = (kind: 'image' | 'video') =>
    pickMedia({ kind }).then(setFile, (failure) => showFailure(failure, text('opinion:sorry')));
  // Builds a capture handler for a given way of closing: an OpenButton passes its own `close`, the
  // filming camera passes stopFilming.
  const showAnd = (close: () => void) => (capture: MediaFile) => {
    setFile(capture);
    close();
  };
  const camera = { settings, onSettingsChange: setSettings };
  const stopFilming = () => setFilming(false);

  return (
    <Section title="Camera and gallery">
      <OpenButton title="ModalCamera">
        {(open, close) => <ModalCamera visible={open} onToggleModal={close} onChangeAttachment={setFile} />}
      </OpenButton>
      <OpenButton title="Camera for pictures only">
        {(open, close) => open && <Camera {...camera} onPicture={showAnd(close)} onClose={close} />}
      </OpenButton>
      <OpenButton title="ModalGallery">
        {(open, close) => (
          <ModalGallery
            modalGallery={open}
            setModalGallery={close}
            pickImage={(kind) => void pick(kind).then(close)}
            setCameraPermission={() => {
              // Closes the gallery as the camera opens. The camera is drawn outside this
              // OpenButton, so closing doesn't remove it.
              close();
              setFilming(true);
            }}
          />
        )}
      </OpenButton>
      {isFilming && (
        <Camera
          {...camera}
          light="flash"
          onPicture={showAnd(stopFilming)}
          onVideo={showAnd(stopFilming)}
          onClose={stopFilming}
        />
      )}
      {file && <ChosenFile file={file} />}
    </Section>
  );
}

/**
 * Shows what the platform reported about a file. An extension that fileKind doesn't know is
 * printed as it is.
 */
function ChosenFile({ file }: { file: MediaFile }) {
  const { name, extension, kind, uri, thumbnail, seconds, width, height } = file;
  // Renames the fields of a local file to those of a server record, so that Tiles can draw it
  // without a case of its own.
  const item = { sond_type: kind, sond_picture: uri, sond_thumbnail: thumbnail, sond_duration: seconds };
  return (
    <View testID="taken">
      <Text>{`${name}: ${fileKind(`.${extension}`) ?? extension}, ${width} × ${height}`}</Text>
      <Tiles items={[item]} />
    </View>
  );
}

/**
 * The picture in InlineVideo is positioned absolutely and takes no part in the layout, so `film`
 * centres the play button over it. The player gets the same height, which keeps the page from
 * jumping when it starts.
 */
const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap' },
  corners: { borderRadius: radius.card },
  film: { height: wp(200), alignItems: 'center', justifyContent: 'center' },
});
