import PhotoSwipe, { type PhotoSwipeOptions } from 'photoswipe'
import 'photoswipe/style.css'
import './photo-viewer.css'
import type { Page } from '@/shell'
import { get7NiuThumbnail } from './image-address'

type Slide = NonNullable<PhotoSwipe['currSlide']>

/** A slide that loads the picture in the window's size first, and the original only when the user zooms in. */
function slideOf(src: string) {
  const small = get7NiuThumbnail(src, { width: 1200, height: -1 })
  const size = { width: innerWidth, height: innerHeight }
  return small === src ? { src, ...size } : { src, srcset: `${small} 1200w, ${src} 4800w`, ...size }
}

/**
 * Makes a picture as wide or as high as the viewer. Before it has loaded its proportions are unknown, so it gets the
 * whole viewer.
 */
function fit(slide: Slide, { x, y }: PhotoSwipe['viewportSize']) {
  const { naturalWidth, naturalHeight } = (slide.content.element ?? {}) as Partial<HTMLImageElement>
  const scale = naturalWidth && naturalHeight ? Math.min(x / naturalWidth, y / naturalHeight) : 0
  slide.width = slide.content.width = scale ? naturalWidth! * scale : x
  slide.height = slide.content.height = scale ? naturalHeight! * scale : y
}

/**
 * Creates a viewer with swiping, pinching and double taps. `tapped` is called after a single tap, unless the picture is
 * zoomed in.
 */
export function createViewer(
  urls: string[],
  index: number,
  tapped: (viewer: PhotoSwipe) => void,
  options: PhotoSwipeOptions = {},
) {
  const tap = () => void (viewer.currSlide?.currZoomLevel === viewer.currSlide?.zoomLevels.initial && tapped(viewer))
  const viewer = new PhotoSwipe({
    dataSource: urls.map(slideOf),
    index,
    loop: false,
    tapAction: tap,
    imageClickAction: tap,
    bgClickAction: tap,
    secondaryZoomLevel: 2,
    maxZoomLevel: 16,
    bgOpacity: 1,
    preloaderDelay: 300,
    zoom: false,
    arrowPrev: false,
    arrowNext: false,
    errorMsg: '图片加载失败',
    ...options,
  })
  viewer.on('afterInit', () => viewer.element?.setAttribute('aria-label', '图片'))
  viewer.on('slideInit', ({ slide }) => fit(slide, viewer.viewportSize))
  viewer.on('viewportSize', () =>
    viewer.mainScroll.itemHolders.forEach(({ slide }) => slide && fit(slide, viewer.viewportSize)),
  )
  viewer.on('loadComplete', ({ slide, isError }) => {
    if (isError) return
    fit(slide, viewer.viewportSize)
    slide.resize()
  })
  return viewer
}

/** Adds pictures before and after those in an open viewer. The current one keeps its zoom and its position. */
export function growViewer(viewer: PhotoSwipe, urls: string[], before: number) {
  const {
    contentLoader: loader,
    mainScroll: { itemHolders: holders },
  } = viewer
  const knownSlides = new Set(
    Array.from({ length: viewer.getNumItems() }, (_, index) => loader.getContentByIndex(index)),
  )
  for (const { slide } of holders) {
    if (!slide) continue
    knownSlides.add(slide.content)
    slide.index += before
  }
  for (const content of knownSlides) if (content) content.index += before
  viewer.currIndex += before
  viewer.potentialIndex += before
  viewer.options.dataSource = urls.map(slideOf)
  // The places beside the first and the last picture were empty until now.
  holders.forEach((holder, place) => viewer.setContent(holder, viewer.currIndex + place - 1))
}

/** Opens a viewer above the page. A tap, the back key and leaving the page close it. */
export function openViewer(urls: string[], index: number, page?: Page) {
  /** While the viewer is still opening it can't close, and does so right afterwards. */
  const close = () =>
    viewer.opener.isOpening ? viewer.on('openingAnimationEnd', () => viewer.close()) : viewer.close()
  const viewer = createViewer(urls, index, close, {
    showHideAnimationType: 'fade',
    counter: urls.length > 1,
    indexIndicatorSep: '/',
    closeTitle: '关闭',
  })
  const back = (origin: string) => origin === 'backbutton' && (close(), true)
  page?.hooks.back.add(back)
  page?.hooks.hide.add(close)
  viewer.on('destroy', () => {
    page?.hooks.back.delete(back)
    page?.hooks.hide.delete(close)
  })
  viewer.init()
}
