package android.provider

import android.net.Uri

class MediaStore {
  interface MediaColumns {
    companion object {
      const val DISPLAY_NAME = ""
      const val MIME_TYPE = ""
      const val SIZE = ""
    }
  }

  class Images {
    class Media {
      companion object {
        val EXTERNAL_CONTENT_URI = Uri()
      }
    }
  }
}
